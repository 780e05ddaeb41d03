import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Minimum heights, so that a text can change without moving what is below it. */
export const usePairingStyles = makeStyles(({ spacing }) => ({
  text: { minHeight: 84, marginBottom: spacing.m },
  status: { marginBottom: spacing.m },
}));
