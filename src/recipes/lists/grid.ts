import { getPadding } from '@/ui/design/skeleton/measures';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';

export const recipeColumns = deviceInfo.isTablet ? 4 : 2;

/** Free below the last card, where a thumb hides it. */
const END_SPACE = 120;

/** Grids and rows of recipe cards. */
export const useGridStyles = makeStyles((theme) => {
  const side = getPadding({ theme });
  const gap = theme.dimensions.scaledWidth(theme.spacing.sm);
  return {
    start: { height: gap },
    grid: { paddingBottom: END_SPACE },
    // In a row the card is as high as its neighbours.
    cell: { flexDirection: 'row', paddingLeft: side, paddingBottom: gap },
    row: { gap, paddingHorizontal: side },
  };
});
