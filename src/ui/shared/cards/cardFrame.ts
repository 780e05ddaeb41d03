import { border } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import type { ColorName } from '@/ui/design/tokens/colors';

/** Common style of the cards in this folder. */
export const getCardFrame = (
  { colors, spacing }: Theme,
  backgroundColor: ColorName = 'surfacePrimaryCard',
) => ({
  gap: spacing.s,
  padding: spacing.sm,
  borderRadius: spacing.radiiCornerRadius,
  backgroundColor: colors[backgroundColor],
  ...border(0.5, 'solid', colors.borderPrimary),
});
