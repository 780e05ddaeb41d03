import { NavigationBar } from 'expo-navigation-bar';
import { memo, useEffect } from 'react';
import { StatusBar as PhoneStatusBar } from 'react-native';
import { setColorScheme } from '@/platform/colorScheme';
import { useThemeType } from '@/ui/design/theme/themeType';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';

interface StatusBarProps {
  /** Theme of a screen whose theme is fixed. By default, the theme that the user chose. */
  themeType?: ThemeType;
}

/**
 * Adapts the system bars, and other parts that the platform renders, to the app's theme. Otherwise they would follow
 * the phone's theme.
 */
export const StatusBar = memo(function StatusBar({ themeType }: StatusBarProps) {
  const chosen = useThemeType().themeType;
  const activeThemeType = themeType ?? chosen;

  useEffect(() => {
    setColorScheme(activeThemeType);
    // When a screen with a fixed theme closes, return to the theme that the user chose.
    if (activeThemeType !== chosen) return () => setColorScheme(chosen);
  }, [activeThemeType, chosen]);

  const isLight = activeThemeType === ThemeTypes.LIGHT;
  return (
    <>
      <PhoneStatusBar barStyle={isLight ? 'dark-content' : 'light-content'} />
      <NavigationBar style={isLight ? 'dark' : 'light'} />
    </>
  );
});
