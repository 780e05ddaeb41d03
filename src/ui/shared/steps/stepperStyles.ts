import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { StepState } from './getStepperStepProps';

export const stepBackgroundColorMap = {
  current: 'surfaceAccent',
  completed: 'surfaceAccentOpacity50',
  upcoming: 'surfaceLoading',
  error: 'surfaceDestructionOpacity40',
} as const satisfies Record<StepState, ColorName>;

export const stepTextColorMap = {
  current: 'textTertiary',
  completed: 'textAccent',
  upcoming: 'textTertiary',
  error: 'textDestructionPrimary',
} as const satisfies Record<StepState, ColorName>;

interface Look {
  stepState: StepState;
  /** The circles grow with their numbers. */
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
