import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';

interface Props {
  text: string | undefined;
  /** Draw the text, and nothing while there is none. */
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * Words that screen readers say as soon as they come, as what a cook asks for. Keep it in its place while there are none:
 * only what comes into it is said. A number that runs would be said all the time, and stands beside it.
 */
export function SpokenStatus({ text, children, style }: Props) {
  useSpokenMessage(text);
  return (
    <View collapsable={false} role="status" aria-live="polite" style={style}>
      {children}
    </View>
  );
}
