import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectCurrentStepNumber, selectStepProgress } from '@/state/guidedCookingV2/selectors';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { MIN_TOUCH_SIZE } from '@/ui/design/tokens/touch';

/** A dot for each step of the recipe. Pressing a dot goes directly to its step. */
export function StepNavigation() {
  const { goToStep } = useSliceActions('GuidedCookingV2');
  const currentStepNumber = useAppSelector(selectCurrentStepNumber);
  const progress = useAppSelector(selectStepProgress);
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  return (
    <View style={styles.row}>
      {progress.map(({ stepNumber, completed }) => {
        const isCurrent = stepNumber === currentStepNumber;
        return (
          <PressableOpacity
            key={stepNumber}
            aria-label={`${getAccessibleName('step')} ${stepNumber}${completed ? `, ${getAccessibleName('stepDone')}` : ''}`}
            aria-current={isCurrent ? 'step' : undefined}
            activeOpacity={0.7}
            onPress={() => goToStep({ stepNumber })}
            style={styles.target}
          >
            <View style={[styles.dot, isCurrent && styles.current, completed && styles.completed]} />
          </PressableOpacity>
        );
      })}
    </View>
  );
}

const DOT = 8;

const useStyles = makeStyles(({ colors, spacing }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  target: {
    minHeight: MIN_TOUCH_SIZE,
    justifyContent: 'center',
    paddingHorizontal: spacing.xs,
  },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2, backgroundColor: colors.lowEmphasis },
  current: { width: 3 * DOT, backgroundColor: colors.textPrimary },
  completed: { backgroundColor: colors.textAccent },
}));
