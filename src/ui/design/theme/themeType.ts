import { useMemo, useSyncExternalStore } from 'react';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';

/** Stores the theme that the user chose. */
export interface ThemeTypeSource {
  get: () => ThemeType;
  set: (themeType: ThemeType) => void;
  /** Calls `onChange` whenever the theme may have changed. Returns a function that stops listening. */
  subscribe: (onChange: () => void) => () => void;
}

let source: ThemeTypeSource = {
  get: () => ThemeTypes.DARK,
  set: () => undefined,
  subscribe: () => () => undefined,
};

/**
 * Sets where the theme is stored. The module that creates the app's store calls this once, before anything is rendered.
 */
export function provideThemeType(provided: ThemeTypeSource): void {
  source = provided;
}

const setTheme = (themeType: ThemeType) => source.set(themeType);

/** Returns the theme that the user chose, even inside views with a fixed theme. */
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
