import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';
import type { StepperStepState } from './getStepperStepProps';

export const stepBackgroundColorMap = {
  current: 'surfaceAccent',
  completed: 'surfaceAccentOpacity50',
  upcoming: 'surfaceLoading',
  error: 'surfaceDestructionOpacity40',
} as const satisfies Record<StepperStepState, ColorName>;

/**
 * Text colour for each state of a step. The circle of the current step has the accent colour, which is bright in both
 * themes. Only a text colour of the dark theme is readable on it.
 */
export const stepTextColorMap = {
  current: { color: 'textTertiary', themeOverride: ThemeTypes.DARK },
  completed: { color: 'textPrimary' },
  upcoming: { color: 'textPrimary' },
  error: { color: 'textPrimary' },
} as const satisfies Record<StepperStepState, { color: ColorName; themeOverride?: ThemeType }>;

interface Look {
  stepState: StepperStepState;
  /** Factor by which the user has enlarged the texts. The circles grow with their numbers. */
  growth: number;
}

export const useStepStyles = makeStyles(({ colors, spacing }, { stepState, growth }: Look) => ({
  circle: {
    width: spacing.m * growth,
    height: spacing.m * growth,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: spacing.m * growth,
    backgroundColor: colors[stepBackgroundColorMap[stepState]],
  },
}));

export const useStyles = makeStyles(({ colors, spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  dash: { width: spacing.sm, height: 1, backgroundColor: colors.surfaceLoading },
}));
