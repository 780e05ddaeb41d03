import { border } from '@/ui/design/theme/commonStyles';
import { getTypography } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DeviceType } from '@/ui/design/tokens/names';

const { lineHeight: _, ...font } = getTypography(DeviceType.DEFAULT).body.regular;

/** Makes a text field grow with its text in browsers. */
const growing: object = { fieldSizing: 'content' };

export const useRecipeAgentStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => {
  const bubble = { padding: spacing.sm, borderRadius: spacing.radiiCornerRadius };
  return {
    toggle: { paddingHorizontal: spacing.sm, paddingVertical: spacing.s },
    panel: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.s, paddingHorizontal: spacing.sm },
    fill: { flex: 1 },
    messages: { gap: spacing.sm, padding: spacing.sm },
    userBubble: {
      ...bubble,
      maxWidth: '80%',
      alignSelf: 'flex-end',
      backgroundColor: colors.surfaceAccent,
    },
    agentBubble: {
      ...bubble,
      maxWidth: '80%',
      alignSelf: 'flex-start',
      backgroundColor: colors.surfacePrimaryCard,
    },
    recipeBubble: {
      ...bubble,
      width: '95%',
      alignSelf: 'flex-start',
      backgroundColor: colors.surfacePrimaryCard,
    },
    inputRow: {
      flexDirection: 'row',
      alignItems: 'flex-end',
      gap: spacing.s,
      padding: spacing.sm,
    },
    aboveEdge: { paddingBottom: spacing.sm + safeAreaInsets.bottom },
    unready: { opacity: 0.4 },
    input: {
      ...font,
      ...growing,
      flex: 1,
      minWidth: 0,
      minHeight: spacing.xl,
      maxHeight: 120,
      paddingHorizontal: spacing.sm,
      paddingVertical: spacing.s + spacing.xs,
      color: colors.textPrimary,
      backgroundColor: colors.surfacePrimaryCard,
      borderRadius: spacing.m,
      ...border(1, 'solid', colors.borderNeutral),
    },
  };
});
