import type { AppColorScheme } from './types';

export const setColorScheme: AppColorScheme['setColorScheme'] = (scheme) => {
  document.documentElement.style.colorScheme = scheme;
};
