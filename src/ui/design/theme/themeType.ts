import { useMemo, useSyncExternalStore } from 'react';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';

/** Where the chosen theme type is kept. */
export interface ThemeTypeSource {
  get: () => ThemeType;
  set: (themeType: ThemeType) => void;
  /** Calls back after each possible change, and returns how to stop it. */
  subscribe: (onChange: () => void) => () => void;
}

let source: ThemeTypeSource = {
  get: () => ThemeTypes.DARK,
  set: () => undefined,
  subscribe: () => () => undefined,
};

/** Called once at start-up, before anything is drawn, by the module that builds the store. */
export function provideThemeType(provided: ThemeTypeSource): void {
  source = provided;
}

const setTheme = (themeType: ThemeType) => source.set(themeType);

/** The user's choice of theme, whatever theme the views around the caller are fixed to. */
export function useThemeType() {
  const themeType = useSyncExternalStore(source.subscribe, source.get, source.get);
  return useMemo(
    () => ({
      themeType,
      setTheme,
      isLight: themeType === ThemeTypes.LIGHT,
      isDark: themeType === ThemeTypes.DARK,
    }),
    [themeType],
  );
}
