import { Platform } from 'react-native';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';

const BADGE_SIZE = 28;

export const useRecipeCardStyles = makeStyles(({ colors, spacing }) => ({
  block: {
    gap: spacing.s,
    paddingVertical: spacing.sm,
    borderTopWidth: 1,
    borderTopColor: colors.borderPrimary,
  },
  first: { gap: spacing.s, paddingBottom: spacing.sm },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.s },
  boxes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.s },
  line: { flexDirection: 'row', gap: spacing.s },
  fill: { flex: 1 },
  box: {
    flexGrow: 1,
    flexBasis: '20%',
    // With large texts, the box grows to the width of its longest word.
    minWidth: 'auto',
    alignItems: 'center',
    padding: spacing.s,
    borderRadius: spacing.s,
    backgroundColor: colors.surfaceTertiaryCard,
  },
  /** Arranges six boxes in two rows of three. */
  third: { flexBasis: '30%' },
  chip: {
    paddingHorizontal: spacing.s,
    paddingVertical: 2,
    borderRadius: spacing.s,
    backgroundColor: colors.surfaceTertiaryCard,
  },
  outlined: {
    paddingHorizontal: spacing.s,
    borderRadius: spacing.s,
    ...border(1, 'solid', colors.borderNeutral),
  },
  amount: { width: '30%' },
  section: { textTransform: 'uppercase' },
  badge: {
    minWidth: BADGE_SIZE,
    minHeight: BADGE_SIZE,
    alignSelf: 'flex-start',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BADGE_SIZE,
    backgroundColor: colors.surfaceTertiaryCard,
  },
  steps: { gap: spacing.s },
  stepBody: { flex: 1, gap: spacing.xs },
  italic: { fontStyle: 'italic' },
  tab: { paddingVertical: spacing.s, borderBottomWidth: 2, borderBottomColor: 'transparent' },
  chosenTab: { borderBottomColor: colors.textAccent },
  output: {
    maxHeight: 160,
    borderRadius: spacing.s,
    ...border(1, 'solid', colors.borderPrimary),
  },
  raw: { maxHeight: 200 },
  outputText: { padding: spacing.s },
  monospaced: { fontFamily: Platform.select({ ios: 'Menlo', default: 'monospace' }) },
}));
