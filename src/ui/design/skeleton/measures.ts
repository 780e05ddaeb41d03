import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import type { Theme } from '@/ui/design/theme/createTheme';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

const { deviceWidth, IS_SMALL_MOBILE } = deprecatedVars;
const { sm } = deprecatedTheme.dark.spacing;

/**
 * Scales a length of a card to the screen. Cards pass the current `theme`. Placeholders don't, and get the screen size
 * when the app was started. On tablets the length is halved, so that twice as many cards fit side by side.
 */
function perCard(length: number, theme?: Theme): number {
  const { w, isTablet } = getCardScreenSize(theme);
  return isTablet ? w(length) / 2 : w(length);
}

/** Width of the page without its margins. */
export const CONTENT_WIDTH = deviceWidth - 2 * sm;

type CardSize = 'small' | 'medium' | (string & {});

/** Width of a recipe card and its placeholder. */
export const getWrapperWidth = (size?: CardSize, theme?: Theme): number =>
  perCard(size === 'small' ? 164 : 200, theme) + (getCardScreenSize(theme).isTablet ? sm / 4 : 0);
export const getWrapperHeight = (size?: CardSize, theme?: Theme): number =>
  perCard(size === 'small' ? 236 : 256, theme);

export function getPadding({ theme }: { theme: Theme }): number {
  const { w, isTablet } = getCardScreenSize(theme);
  const { s, sm, m } = theme.spacing;
  if (IS_SMALL_MOBILE) return w(m);
  return w(isTablet ? s : sm);
}

/** Width of the card of a saved cook and its placeholder. */
export const getWidth = ({ isFullWidth }: { isFullWidth?: boolean } = {}, theme?: Theme): number =>
  perCard(isFullWidth ? 343 : 324, theme);
export const getHeight = (theme?: Theme): number => perCard(92, theme);
