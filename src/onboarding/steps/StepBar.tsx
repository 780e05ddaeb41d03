import { memo, useState } from 'react';
import { View } from 'react-native';
import { ProgressEnum } from '@/base/catalogue/onboardingContent';
import { isDeepEqual } from '@/base/isDeepEqual';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getStepStates } from './getStepStates';

interface StepBarProps {
  numberOfSteps?: number;
  /** State of each step. Ignored if the number of entries differs from the number of steps. */
  progressData?: readonly ProgressEnum[];
}

/** Shows the progress of setting up a cooker or a thermometer in the navigation bar. */
export const StepBar = memo(function StepBar({ numberOfSteps, progressData }: StepBarProps) {
  const [known, setKnown] = useState<readonly ProgressEnum[]>([]);
  const steps = getStepStates(known, numberOfSteps, progressData);
  if (!isDeepEqual(steps, known)) setKnown(steps);
  const getAccessibleName = useAccessibilityNames();
  const styles = useSharedStyles();
  const doneCount = steps.filter((progress) => progress === ProgressEnum.Success).length;
  return (
    <View
      accessible={true}
      role="progressbar"
      aria-label={getAccessibleName('step')}
      aria-valuemin={0}
      aria-valuemax={steps.length}
      aria-valuenow={doneCount}
      aria-valuetext={`${Math.min(doneCount + 1, steps.length)} / ${steps.length}`}
      style={styles.row}
    >
      {steps.map((progress, index) => (
        <Step
          // biome-ignore lint/suspicious/noArrayIndexKey: a step is identified by its position
          key={index}
          index={index}
          progress={progress}
          lastProgress={steps[index - 1]}
        />
      ))}
    </View>
  );
});

interface StepProps {
  /** Position of the step, starting at 0. */
  index: number;
  progress: ProgressEnum;
  /** State of the previous step. */
  lastProgress?: ProgressEnum;
}

export const Step = memo(function Step({
  index,
  progress,
  lastProgress = ProgressEnum.Incomplete,
}: StepProps) {
  const growth = useTextScale();
  const shared = useSharedStyles();
  const styles = useStepStyles({ progress, lastProgress, growth });
  return (
    <View testID={`stepbar-item${index}`} style={shared.row}>
      {index > 0 && <View style={styles.line} />}
      <View style={styles.circle}>
        {progress === ProgressEnum.Fail && <DeprecatedIcon name="close" size={16 * growth} color="text" />}
        {progress === ProgressEnum.Success && (
          <DeprecatedIcon name="check" size={20 * growth} color="bgMain" />
        )}
        {(progress === ProgressEnum.Incomplete || progress === ProgressEnum.Active) && (
          <Typography variant="buttonPrimary" color="bgContent">
            {index + 1}
          </Typography>
        )}
      </View>
    </View>
  );
});

const circleColors = {
  [ProgressEnum.Incomplete]: 'lowEmphasis',
  [ProgressEnum.Active]: 'primary',
  [ProgressEnum.Fail]: 'danger',
  [ProgressEnum.Success]: 'primary',
} as const;

const useSharedStyles = makeStyles(() => ({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 48 },
}));

interface StyleProps {
  progress: ProgressEnum;
  lastProgress: ProgressEnum;
  /** Factor by which texts are enlarged. The circles grow with their numbers. */
  growth: number;
}

const useStepStyles = makeStyles(
  ({ colors, spacing, dimensions }, { progress, lastProgress, growth }: StyleProps) => ({
    line: {
      width: dimensions.scaledWidth(32) / growth,
      height: 1,
      marginVertical: spacing.s,
      backgroundColor: colors[lastProgress === ProgressEnum.Success ? 'primary' : 'lowEmphasis'],
    },
    circle: {
      width: 24 * growth,
      height: 24 * growth,
      borderRadius: 12 * growth,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors[circleColors[progress]],
    },
  }),
);
