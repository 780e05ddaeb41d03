import { makeStyles } from '@/ui/design/theme/makeStyles';

export const useStyles = makeStyles(({ colors, spacing }, { columns }: { columns: number }) => ({
  list: { gap: spacing.m, paddingBottom: spacing.massive },
  sections: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.s, paddingTop: spacing.sm },
  card: {
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
  },
  line: { height: 1, backgroundColor: colors.borderPrimary },
  sample: { marginTop: spacing.s },
  cell: { width: `${100 / columns}%`, alignItems: 'center', gap: spacing.s, paddingHorizontal: spacing.xs },
  cellName: { maxWidth: '100%' },
}));
