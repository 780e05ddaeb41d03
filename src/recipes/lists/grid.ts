import { getPadding } from '@/ui/design/skeleton/measures';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';

/** Number of columns. Also use it in the list's `key`, because a mounted list can't change it. */
export const useRecipeColumns = () => (getCardScreenSize(useTheme()).isTablet ? 4 : 2);

/** Space below the last card, so that the user's thumb doesn't cover it. */
const END_SPACE = 120;

export const useGridStyles = makeStyles((theme) => {
  const side = getPadding({ theme });
  const gap = theme.dimensions.scaledWidth(theme.spacing.sm);
  return {
    start: { height: gap },
    grid: { paddingBottom: END_SPACE },
    // Stretches the card to the height of its row.
    cell: { flexDirection: 'row', paddingLeft: side, paddingBottom: gap },
    row: { gap, paddingHorizontal: side },
  };
});
