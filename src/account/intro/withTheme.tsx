import { useIsFocused } from '@react-navigation/native';
import type { ComponentType } from 'react';
import { StatusBar } from '@/ui/design/theme/StatusBar';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';
import type { ThemeType } from '@/ui/design/tokens/names';

/** Renders a screen in a fixed theme, whatever theme the user has chosen. */
export function withTheme<Props extends object>(Screen: ComponentType<Props>, themeType: ThemeType) {
  return function ThemedScreen(props: Props) {
    // Don't change the status bar while another screen is above this one.
    const isFocused = useIsFocused();
    return (
      <ThemeProvider themeType={themeType}>
        {isFocused && <StatusBar themeType={themeType} />}
        <Screen {...props} />
      </ThemeProvider>
    );
  };
}
