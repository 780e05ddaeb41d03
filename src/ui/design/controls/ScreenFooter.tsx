import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

interface ScreenFooterProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The bottom of a screen, with buttons and messages. It keeps clear of the phone's navigation bar. */
export function ScreenFooter({ style, children }: ScreenFooterProps) {
  const { safeAreaInsets } = useTheme();
  return <View style={[{ paddingBottom: safeAreaInsets.bottom }, style]}>{children}</View>;
}
