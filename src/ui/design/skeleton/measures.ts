import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import type { Theme } from '@/ui/design/theme/createTheme';
import { getCardScreen } from '@/ui/design/tokens/cardScreen';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

const { deviceWidth, IS_SMALL_MOBILE } = deprecatedVars;
const { sm } = deprecatedTheme.dark.spacing;

/** Cards take the `theme`, placeholders are as wide as at the start. Tablets show twice as many beside each other. */
function perCard(length: number, theme?: Theme): number {
  const { w, isTablet } = getCardScreen(theme);
  return isTablet ? w(length) / 2 : w(length);
}

/** The width inside the margins of a page. */
export const BAR_WIDTH = deviceWidth - 2 * sm;

type CardSize = 'small' | 'medium' | (string & {});

/** The size of a recipe card, and of its placeholder. */
export const getWrapperWidth = (size?: CardSize, theme?: Theme): number =>
  perCard(size === 'small' ? 164 : 200, theme) + (getCardScreen(theme).isTablet ? sm / 4 : 0);
export const getWrapperHeight = (size?: CardSize, theme?: Theme): number =>
  perCard(size === 'small' ? 236 : 256, theme);

export function getPadding({ theme }: { theme: Theme }): number {
  const { w, isTablet } = getCardScreen(theme);
  const { s, sm, m } = theme.spacing;
  if (IS_SMALL_MOBILE) return w(m);
  return w(isTablet ? s : sm);
}

/** The size of a saved calculation's card, and of its placeholder. */
export const getWidth = ({ isFullWidth }: { isFullWidth?: boolean } = {}, theme?: Theme): number =>
  perCard(isFullWidth ? 343 : 324, theme);
export const getHeight = (theme?: Theme): number => perCard(92, theme);
