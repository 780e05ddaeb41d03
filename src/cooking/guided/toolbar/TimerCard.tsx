/*
 * Card with the remaining time, or a percentage, inside a ring that shows the same share. The
 * timer and its step number come from the store, and a clock that is active while the timer isn't
 * paused supplies the time from which the rest is calculated. The timer's flags, its stage and the
 * step on screen then decide what is displayed and whether a press is possible. Without a current
 * timer, only a dimmed icon is shown.
 */
import { secondsToTime } from '@/base/time/durations';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { stateProgressPercentSelector } from '@/state/device/selectors';
import {
  displayActiveTimerSelector,
  displayActiveTimerStepNumberSelector,
} from '@/state/globalTimer/selectors';
import { isTimerCurrentSelector } from '@/state/guidedCooking/recipeConnection';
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
import { useToolbarCard } from './useToolbarCard';

const THICKNESS = 2;
/** Size of the icon above the time, which marks a paused timer. */
const PAUSE_SIZE = 14;

/** The recipe's current timer. A press pauses or resumes it. */
export function TimerCard() {
  const getAccessibleName = useAccessibilityNames();
  const { currentStepIndex } = useGuidedCookingPage();
  const { toggleOptionalTimer } = useSliceActions('GuidedCooking');
  const { recipeId, index, log } = useToolbarCard();
  // Timer and step number are both looked up with index 0, so they belong together. The timer's
  // step can differ from the step of this card.
  const timer = useAppSelector((state) => displayActiveTimerSelector(state, { recipeId, index: 0 }));
  const stepNumber = useAppSelector((state) =>
    displayActiveTimerStepNumberSelector(state, { recipeId, index: 0 }),
  );
  const isPauseableStep = useAppSelector((state) => isTimerPauseableSelector(state, { recipeId, index }));
  const isSearing = useAppSelector((state) => isSearSauteSectionSelector(state, { recipeId, index }));
  const percent = useAppSelector((state) =>
    stateProgressPercentSelector(state, { deviceId: currentDeviceIdSelector(state, { recipeId }) }),
  );
  // The clock is needed only while time is running. When it gives no value, the present time is
  // used.
  const now = useActiveClock(timer && !timer.pause) ?? Date.now();
  const isTimerCurrent = useAppSelector((state) => isTimerCurrentSelector(state, { recipeId, timer }));
  // Has to come after all hooks, since a timer can appear or disappear between renders.
  if (!timer || !isTimerCurrent) {
    return (
      <ToolbarCard label={getAccessibleName('timer')} disabled={true}>
        <DeprecatedIcon name="timer" color="text" size={CARD_SIZE / 2} />
      </ToolbarCard>
    );
  }

  const { totalTime, remainingTime } = getOptionalTimerObj({ timer, timestamp: now });
  // A paused timer never counts as over, even with no time left.
  const isOver = !timer.pause && remainingTime <= 0;
  // Whether the user can pause the timer here. Not if the appliance counts the time too: the appliance would continue,
  // and has its own button for pausing.
  const isPauseable = isPauseableStep && !timer.smart && !isOver;
  const hasPercentage = shouldDisplayPercentage({ operatingState: timer.multiStep });
  // The part of the ring that is filled. A progress of 45 percent gives 0.45; 90 seconds left of
  // 300 give 0.3.
  const share = hasPercentage ? percent / 100 : remainingTime / totalTime;
  // Whether the timer is shown as paused. While pressure builds up, no time is running that could be paused.
  const isShownAsPaused = !!timer.pause && !hasPercentage;
  // On any other step the card shows just an icon, except in a sear or sauté section, where the
  // time stays visible.
  const isTimeShown = currentStepIndex === index || isSearing;
  const text = hasPercentage
    ? `${Math.round(percent)}%`
    : secondsToTime(remainingTime, { showAllTime: false });
  // Toggles the timer in its own step, which is `stepNumber - 1` counted from 0. The log uses the
  // state from before the press: a timer that was paused is logged as resumed.
  function press() {
    toggleOptionalTimer({ recipeId, index: stepNumber - 1, inTextTimerIndex: 0 });
    log(timer?.pause ? 'gc.tool_bar.timer_resumed' : 'gc.tool_bar.timer_paused');
  }
  // The label begins with the time or percentage only if that is visible, then names what a press
  // does. If the timer can't be paused, it just names the timer, and without `onPress` the card
  // isn't a button.
  return (
    <ToolbarCard
      label={`${isTimeShown ? `${text} ` : ''}${isPauseable ? getAccessibleName(timer.pause ? 'resumeTimer' : 'pauseTimer') : getAccessibleName('timer')}`}
      onPress={isPauseable ? press : undefined}
    >
      <Ring size={CARD_SIZE} thickness={THICKNESS} share={share} color="primary" />
      {isShownAsPaused && <DeprecatedIcon name="pause" color="primary" size={PAUSE_SIZE} />}
      {isTimeShown ? (
        <Typography variant="overline" color="primary" maxFontSizeMultiplier={1}>
          {text}
        </Typography>
      ) : (
        !isShownAsPaused && <DeprecatedIcon name="timer" color="primary" size={CARD_SIZE / 2} />
      )}
    </ToolbarCard>
  );
}
