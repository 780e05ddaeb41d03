import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

interface ScreenFooterProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The foot of a screen, with its buttons and messages. It stays clear of the phone's own bar below. */
export function ScreenFooter({ style, children }: ScreenFooterProps) {
  const { safeAreaInsets } = useTheme();
  return <View style={[{ paddingBottom: safeAreaInsets.bottom }, style]}>{children}</View>;
}
