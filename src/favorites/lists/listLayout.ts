import { getPadding } from '@/ui/design/skeleton/measures';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCardScreen } from '@/ui/design/tokens/cardScreen';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';

/** A list can't change them: it is another one, by its `key`. */
export const useListColumns = () => (getCardScreen(useTheme()).isTablet ? 2 : 1);

/** Free below the last card, where a thumb hides it. */
const END_SPACE = 120;

/** Lists of saved cook settings. */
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
