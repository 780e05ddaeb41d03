import { useEffect } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useAppSelector } from '@/state/access/hooks';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { isTimerCurrentSelector } from '@/state/guidedCooking/recipeConnection';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { Button } from '@/ui/design/controls/Button';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { getActiveTimerPercentage } from '../shared/stepTimes';
import { useCTAButton } from './useCTAButton';
import { useOvenStep } from './useOvenStep';

const FILL_MS = 500;

/** The button that advances the recipe. It fills up while the oven heats up, or while the step's timer runs. */
export function CTAButton() {
  const { currentStepIndex } = useGuidedCookingPage();
  const { recipeId, index } = useOvenStep();
  const { variant, text, disabled, isBusy, percent, startsOven, actionKey, press } = useCTAButton();
  const timer = useAppSelector((state) => activeStepActionTimerSelector(state, { recipeId }));
  const now = useActiveClock(timer && !timer.pause) ?? Date.now();
  // A button that starts the oven isn't partly filled by an earlier attempt's timer, which would make it look disabled.
  const counted = startsOven ? undefined : timer;
  // While the oven is disconnected, its time is unknown and the button stays empty.
  const isTimerCurrent = useAppSelector((state) =>
    isTimerCurrentSelector(state, { recipeId, timer: counted }),
  );
  const elapsed =
    counted &&
    Number(isTimerCurrent) * 100 * Math.min(1, getActiveTimerPercentage({ timer: counted, timestamp: now }));
  const filled = percent ?? elapsed;

  const loadingPercentage = useSharedValue<number>(filled ?? 100);
  useEffect(() => {
    if (filled !== undefined) loadingPercentage.value = withTiming(filled, { duration: FILL_MS });
  }, [filled, loadingPercentage]);

  if (!text) return null;
  const isFilling = currentStepIndex === index && filled !== undefined;
  return (
    <Button
      size="large"
      variant={variant}
      disabled={disabled}
      aria-busy={isBusy}
      loadingPercentage={isFilling ? loadingPercentage : undefined}
      actionKey={actionKey}
      stepKey={`${index} ${text}`}
      onPress={press}
    >
      {text}
    </Button>
  );
}
