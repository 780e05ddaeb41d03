/*
 * Styles of the preparation card, computed from the theme, the widths and the collapsed state. Two
 * layers share the card: the steps with their footer, and the folded row on top of them.
 */
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DOT_SIZE } from './constants';

/**
 * Both widths come from the component, which also hands contentWidth to the animation. Steps and
 * shifts must use the same value.
 */
interface StyleOptions {
  cardWidth: number;
  contentWidth: number;
  isCollapsed: boolean;
}

/**
 * The row aligns its steps at the top so that each keeps its own height, which is then measured.
 * The footer is positioned absolutely and doesn't add to the content's height, which is why the
 * animated card height includes FOOTER_AND_PADDING_HEIGHT.
 */
export const useStyles = makeStyles(
  ({ colors, spacing }, { cardWidth, contentWidth, isCollapsed }: StyleOptions) => ({
    card: {
      width: cardWidth,
      padding: spacing.sm,
      borderRadius: spacing.radiiCornerRadius,
      backgroundColor: colors.surfacePrimaryCard,
      overflow: 'hidden',
    },
    window: { overflow: 'hidden' },
    row: { flexDirection: 'row', alignItems: 'flex-start' },
    step: { width: contentWidth, alignItems: 'center', gap: spacing.s },
    image: { width: contentWidth, height: 120, borderRadius: spacing.xs },
    footer: {
      position: 'absolute',
      bottom: spacing.m,
      left: spacing.sm,
      right: spacing.sm,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.s,
    },
    dots: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
    dot: {
      width: DOT_SIZE,
      height: DOT_SIZE,
      borderRadius: DOT_SIZE / 2,
      backgroundColor: colors.textSecondary,
    },
    currentDot: { backgroundColor: colors.textPrimary },
    folded: {
      position: 'absolute',
      top: 0,
      bottom: 0,
      left: 0,
      right: 0,
      justifyContent: 'center',
      // The collapsed card's row lies above the steps. While it is invisible, it must not catch presses on them.
      pointerEvents: isCollapsed ? 'auto' : 'none',
    },
  }),
);
