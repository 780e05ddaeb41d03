import { getPadding } from '@/ui/design/skeleton/measures';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';

/** Number of columns. Also use it in the list's `key`, because a mounted list can't change it. */
export const useListColumns = () => (getCardScreenSize(useTheme()).isTablet ? 2 : 1);

/** Space below the last card, so that the user's thumb doesn't cover it. */
const END_SPACE = 120;

export const useListStyles = makeStyles((theme) => {
  const { spacing } = theme;
  const side = getPadding({ theme });
  const gap = deviceInfo.isSmallMobile ? spacing.m : spacing.sm;
  return {
    start: { height: gap },
    list: { paddingBottom: END_SPACE },
    cell: { paddingLeft: side, paddingBottom: gap },
    row: { gap, paddingHorizontal: side },
    column: { gap },
  };
});
