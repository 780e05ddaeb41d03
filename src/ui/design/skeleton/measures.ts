import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import type { Theme } from '@/ui/design/theme/createTheme';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';

const { deviceWidth, w, IS_TABLET, IS_SMALL_MOBILE } = deprecatedVars;
const { sm } = deprecatedTheme.dark.spacing;

/** Half a length on tablets, which show twice as many cards beside each other. */
const perCard = (length: number) => (IS_TABLET ? length / 2 : length);

/** The width inside the margins of a page. */
export const BAR_WIDTH = deviceWidth - 2 * sm;

type CardSize = 'small' | 'medium' | (string & {});

/** The size of a recipe card, and of its placeholder. */
export const getWrapperWidth = (size?: CardSize): number =>
  perCard(w(size === 'small' ? 164 : 200)) + (IS_TABLET ? sm / 4 : 0);
export const getWrapperHeight = (size?: CardSize): number => perCard(w(size === 'small' ? 236 : 256));

export function getPadding({ theme: { spacing } }: { theme: Pick<Theme, 'spacing'> }): number {
  if (IS_SMALL_MOBILE) return w(spacing.m);
  return w(IS_TABLET ? spacing.s : spacing.sm);
}

/** The size of a saved calculation's card, and of its placeholder. */
export const getWidth = ({ isFullWidth }: { isFullWidth?: boolean } = {}): number =>
  perCard(w(isFullWidth ? 343 : 324));
export const getHeight = (): number => perCard(w(92));
