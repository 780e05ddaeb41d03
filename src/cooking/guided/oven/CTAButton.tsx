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
  // The timer that fills the button. Undefined if a press starts the oven: filled by an earlier attempt's timer, the
  // button would look disabled.
  const counted = startsOven ? undefined : timer;
  // Whether the timer's time is known. While the oven is disconnected it isn't, and the button stays empty.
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
