import { useEffect } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useAppSelector } from '@/state/access/hooks';
import { activeStepActionTimerSelector } from '@/state/globalTimer/selectors';
import { isTimerHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { Button } from '@/ui/design/controls/Button';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { getActiveTimerPercentage } from '../shared/stepTimes';
import { useCTAButton } from './useCTAButton';
import { useOvenStep } from './useOvenStep';

const FILL_MS = 500;

/** Moves the recipe on. It fills while the oven heats or the step's timer runs. */
export function CTAButton() {
  const { currentStepIndex } = useGuidedCookingPage();
  const { recipeId, index } = useOvenStep();
  const { variant, text, disabled, isBusy, percent, startsOven, deed, press } = useCTAButton();
  const timer = useAppSelector((state) => activeStepActionTimerSelector(state, { recipeId }));
  const now = useActiveClock(timer && !timer.pause) ?? Date.now();
  // With the rest of an earlier try a button that can be pressed would look as if it couldn't.
  const counted = startsOven ? undefined : timer;
  // It stands empty while nobody knows whether the oven counts.
  const isHeard = useAppSelector((state) => isTimerHeardSelector(state, { recipeId, timer: counted }));
  const elapsed =
    counted &&
    Number(isHeard) * 100 * Math.min(1, getActiveTimerPercentage({ timer: counted, timestamp: now }));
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
      deed={deed}
      place={`${index} ${text}`}
      onPress={press}
    >
      {text}
    </Button>
  );
}
