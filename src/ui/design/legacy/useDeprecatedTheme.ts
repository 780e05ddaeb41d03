import type { Theme } from '@/ui/design/theme/createTheme';
import { useThemeType } from '@/ui/design/theme/themeType';
import { deprecatedTheme } from './deprecatedTheme';

/**
 * Returns the theme for the older controls. Its colours follow the user's choice, but its screen size is the one when
 * the app was started.
 */
export const useDeprecatedTheme = (): Theme => deprecatedTheme[useThemeType().themeType];
