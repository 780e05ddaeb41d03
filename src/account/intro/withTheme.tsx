import { useIsFocused } from '@react-navigation/native';
import type { ComponentType } from 'react';
import { StatusBar } from '@/ui/design/theme/StatusBar';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';
import type { ThemeType } from '@/ui/design/tokens/names';

/** The screen in one theme, whatever the user chose. */
export function withTheme<Props extends object>(Screen: ComponentType<Props>, themeType: ThemeType) {
  return function ThemedScreen(props: Props) {
    // Below another screen it has no say in the look of the system bars.
    const isFocused = useIsFocused();
    return (
      <ThemeProvider themeType={themeType}>
        {isFocused && <StatusBar themeType={themeType} />}
        <Screen {...props} />
      </ThemeProvider>
    );
  };
}
