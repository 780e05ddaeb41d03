import { secondsToTime } from '@/base/time/durations';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { stateProgressPercentSelector } from '@/state/device/selectors';
import {
  displayActiveTimerSelector,
  displayActiveTimerStepNumberSelector,
} from '@/state/globalTimer/selectors';
import { isTimerHeardSelector } from '@/state/guidedCooking/heardRecipe';
import {
  currentDeviceIdSelector,
  isSearSauteSectionSelector,
  isTimerPauseableSelector,
} from '@/state/guidedCooking/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { Typography } from '@/ui/design/theme/Typography';
import { shouldDisplayPercentage } from '../shared/applianceStage';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { Ring } from '../shared/Ring';
import { getOptionalTimerObj } from '../shared/stepTimes';
import { CARD_SIZE, ToolbarCard } from './ToolbarCard';
import { useTool } from './useTool';

const THICKNESS = 2;
/** Above the time: a standing one looks like one that runs. */
const PAUSE_SIZE = 14;

/** The timer that runs for the recipe. A press stops it and lets it go on. */
export function TimerCard() {
  const speak = useSpokenNames();
  const { currentStepIndex } = useGuidedCookingPage();
  const { toggleOptionalTimer } = useSliceActions('GuidedCooking');
  const { recipeId, index, log } = useTool();
  const timer = useAppSelector((state) => displayActiveTimerSelector(state, { recipeId, index: 0 }));
  const stepNumber = useAppSelector((state) =>
    displayActiveTimerStepNumberSelector(state, { recipeId, index: 0 }),
  );
  const isPauseableStep = useAppSelector((state) => isTimerPauseableSelector(state, { recipeId, index }));
  const isSearing = useAppSelector((state) => isSearSauteSectionSelector(state, { recipeId, index }));
  const percent = useAppSelector((state) =>
    stateProgressPercentSelector(state, { deviceId: currentDeviceIdSelector(state, { recipeId }) }),
  );
  const now = useActiveClock(timer && !timer.pause) ?? Date.now();
  const isHeard = useAppSelector((state) => isTimerHeardSelector(state, { recipeId, timer }));
  if (!timer || !isHeard) {
    return (
      <ToolbarCard label={speak('timer')} disabled={true}>
        <DeprecatedIcon name="timer" color="text" size={CARD_SIZE / 2} />
      </ToolbarCard>
    );
  }

  const { totalTime, remainingTime } = getOptionalTimerObj({ timer, timestamp: now });
  const isOver = !timer.pause && remainingTime <= 0;
  // An appliance would go on without the phone's countdown: it has a button of its own.
  const isPauseable = isPauseableStep && !timer.smart && !isOver;
  const hasPercentage = shouldDisplayPercentage({ operatingState: timer.multiStep });
  const share = hasPercentage ? percent / 100 : remainingTime / totalTime;
  // While pressure builds up there is no time that could run.
  const isStanding = !!timer.pause && !hasPercentage;
  const isTold = currentStepIndex === index || isSearing;
  const text = hasPercentage
    ? `${Math.round(percent)}%`
    : secondsToTime(remainingTime, { showAllTime: false });
  function press() {
    toggleOptionalTimer({ recipeId, index: stepNumber - 1, inTextTimerIndex: 0 });
    log(timer?.pause ? 'gc.tool_bar.timer_resumed' : 'gc.tool_bar.timer_paused');
  }
  return (
    <ToolbarCard
      label={`${isTold ? `${text} ` : ''}${isPauseable ? speak(timer.pause ? 'resumeTimer' : 'pauseTimer') : speak('timer')}`}
      onPress={isPauseable ? press : undefined}
    >
      <Ring size={CARD_SIZE} thickness={THICKNESS} share={share} color="primary" />
      {isStanding && <DeprecatedIcon name="pause" color="primary" size={PAUSE_SIZE} />}
      {isTold ? (
        <Typography variant="overline" color="primary" maxFontSizeMultiplier={1}>
          {text}
        </Typography>
      ) : (
        !isStanding && <DeprecatedIcon name="timer" color="primary" size={CARD_SIZE / 2} />
      )}
    </ToolbarCard>
  );
}
