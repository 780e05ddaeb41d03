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

/** Returns the style for a control on a picture. Its background keeps the control readable on any picture. */
export const usePictureControlStyle = () => useStyles().bubble;
