import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';

interface Props {
  text: string | undefined;
  /** Must render `text`, or nothing while it is undefined. */
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * Text that screen readers announce as soon as it appears, such as a request during a cook. Keep the component mounted
 * while there is no text, because only changes inside it are announced. Put numbers that change all the time outside of
 * it, or they would be announced again and again.
 */
export function SpokenStatus({ text, children, style }: Props) {
  useAnnounceMessage(text);
  return (
    <View collapsable={false} role="status" aria-live="polite" style={style}>
      {children}
    </View>
  );
}
