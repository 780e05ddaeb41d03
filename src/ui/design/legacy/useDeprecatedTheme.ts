import type { Theme } from '@/ui/design/theme/createTheme';
import { useThemeType } from '@/ui/design/theme/themeType';
import { deprecatedTheme } from './deprecatedTheme';

/** What the styled parts of the older controls draw with: the user's colours, the measures of the start-up screen. */
export const useDeprecatedTheme = (): Theme => deprecatedTheme[useThemeType().themeType];
