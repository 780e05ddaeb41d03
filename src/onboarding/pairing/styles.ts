import { makeStyles } from '@/ui/design/theme/makeStyles';

/** What stands below a text doesn't move when the text changes. */
export const usePairingStyles = makeStyles(({ spacing }) => ({
  text: { minHeight: 84, marginBottom: spacing.m },
  status: { marginBottom: spacing.m },
}));
