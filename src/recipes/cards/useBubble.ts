import { makeStyles } from '@/ui/design/theme/makeStyles';

const useStyles = makeStyles(({ colors, spacing }) => ({
  bubble: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: 24,
    paddingHorizontal: spacing.s,
    paddingVertical: spacing.xs,
    borderRadius: 16,
    backgroundColor: colors.bgContent,
  },
}));

/** What lies over a picture stands in a bubble: it is readable whatever the picture shows. */
export const useBubble = () => useStyles().bubble;
