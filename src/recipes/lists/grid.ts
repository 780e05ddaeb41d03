import { getPadding } from '@/ui/design/skeleton/measures';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCardScreen } from '@/ui/design/tokens/cardScreen';

/** A list can't change them: it is another one, by its `key`. */
export const useRecipeColumns = () => (getCardScreen(useTheme()).isTablet ? 4 : 2);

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
