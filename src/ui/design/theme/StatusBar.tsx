import { NavigationBar } from 'expo-navigation-bar';
import { memo, useEffect } from 'react';
import { StatusBar as PhoneStatusBar } from 'react-native';
import { setColorScheme } from '@/platform/colorScheme';
import { useThemeType } from '@/ui/design/theme/themeType';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';

interface StatusBarProps {
  /** For screens that are fixed to a theme; else the user's choice counts. */
  themeType?: ThemeType;
}

/** Makes the system bars, and whatever else the platform draws, go with the app's theme instead of the phone's. */
export const StatusBar = memo(function StatusBar({ themeType }: StatusBarProps) {
  const chosen = useThemeType().themeType;
  const drawn = themeType ?? chosen;

  useEffect(() => {
    setColorScheme(drawn);
    // A screen that is fixed to a theme gives the scheme back when it closes.
    if (drawn !== chosen) return () => setColorScheme(chosen);
  }, [drawn, chosen]);

  const isLight = drawn === ThemeTypes.LIGHT;
  return (
    <>
      <PhoneStatusBar barStyle={isLight ? 'dark-content' : 'light-content'} />
      <NavigationBar style={isLight ? 'dark' : 'light'} />
    </>
  );
});
