/*
 * Shows the step's timer either as a small card with a ring or as a wide row of controls. The
 * parent owns the open state, while this component decides when to ask for a change through the
 * toggle. The time and the actions on it come from one hook, and pausing goes through the guided
 * cooking slice. Two delays run beside that: one closes unused controls, the other ends the short
 * display of a paused timer's time. Both wait while a button is held and start again after each
 * use.
 */
import { useEffect, useState } from 'react';
import Animated, { FadeIn, FadeOut, StretchInX, StretchOutX } from 'react-native-reanimated';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isTimerCurrentSelector } from '@/state/guidedCooking/recipeConnection';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';
import { Ring } from '../shared/Ring';
import { TimerControls } from '../toolbar/TimerControls';
import { CARD_SIZE, IconCardButton, ToolbarCard } from '../toolbar/ToolbarCard';
import { useToolbarCard } from '../toolbar/useToolbarCard';
import { getClockText } from './stepTime';
import { useStepTime } from './useStepTime';

const CLOSE_MS = 5000;
const LABEL_MS = 2000;
const PAUSE_SIZE = 20;
const RING_THICKNESS = 1.5;

interface Props {
  /** Whether the timer takes the whole toolbar and shows its buttons. */
  isOpen: boolean;
  /**
   * Flips the open state rather than setting it, so a second call would undo the first. It has to
   * keep its identity between renders, because the closing delay depends on it and would otherwise
   * start over with each render.
   */
  toggle: () => void;
}

/** The step's remaining time. A press opens the buttons that change it. They close again if they aren't used. */
export function Timer({ isOpen, toggle }: Props) {
  const getAccessibleName = useAccessibilityNames();
  const { recipeId, log } = useToolbarCard();
  const { toggleTimer } = useSliceActions('GuidedCooking');
  const time = useStepTime();
  const { isIdle, isPaused, canPause } = time;
  /** After a change, a paused timer shows its time for a moment, instead of "PAUSED". */
  const [isTimeRequested, setTimeRequested] = useState(false);
  // Suspends both delays during a long press. Letting go changes this value, which starts them
  // afresh: after a hold of 8 seconds, the controls still stay open for another 5.
  const [isHolding, setHolding] = useState(false);
  // The number itself isn't shown. Its change is what makes the effects below clear their running
  // delay and start a new one.
  const [uses, setUses] = useState(0);
  const use = () => setUses((count) => count + 1);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each use restarts the delay
  useEffect(() => {
    if (!isOpen || isHolding) return;
    const timer = setTimeout(toggle, CLOSE_MS);
    return () => clearTimeout(timer);
  }, [isOpen, isHolding, uses, toggle]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each use restarts the delay
  useEffect(() => {
    // Nothing has to be reset if the time isn't requested. The cleanup also drops a pending reset
    // when another press extends the display.
    if (!isTimeRequested || isHolding) return;
    // The last argument is handed to the setter, so after 2 seconds it runs as
    // setTimeRequested(false).
    const timer = setTimeout(setTimeRequested, LABEL_MS, false);
    return () => clearTimeout(timer);
  }, [isTimeRequested, isHolding, uses]);

  // While the oven is disconnected, show no time: the oven may have stopped counting.
  const isTimerCurrent = useAppSelector((state) =>
    isTimerCurrentSelector(state, { recipeId, timer: time.timer }),
  );
  const clock = isTimerCurrent ? getClockText(time.left) : '--';
  const color = isIdle ? 'textPrimary' : isPaused ? 'textDestructiveSecondary' : 'textAccent';
  if (!isOpen) {
    // An idle timer has nothing to open, so its card gets no press handler.
    if (isIdle)
      return <IconCardButton label={getAccessibleName('timer')} icon="timer" color="borderPrimary" />;
    return (
      <ToolbarCard
        label={`${clock} ${getAccessibleName('timer')}`}
        backgroundColor="surfacePrimaryCard"
        onPress={time.canAdd || canPause ? toggle : undefined}
      >
        <Ring
          size={CARD_SIZE}
          thickness={RING_THICKNESS}
          share={isTimerCurrent ? time.share : 0}
          color={color}
        />
        <Animated.View key={String(isPaused)} entering={FadeIn} exiting={FadeOut}>
          {isPaused ? (
            <Icon name="pause" color={color} size={PAUSE_SIZE} />
          ) : (
            <Typography variant="caption2" color={color} maxFontSizeMultiplier={1}>
              {clock}
            </Typography>
          )}
        </Animated.View>
      </ToolbarCard>
    );
  }

  // Builds the handlers for the minus button (-1) and the plus button (1). A tap makes one change,
  // whereas a long press starts a continuous one that lasts until the release. The release handler
  // must therefore stay with the long press, or the hold would go on and keep the delays
  // suspended.
  const change = (direction: 1 | -1) => ({
    onPress: () => {
      use();
      setTimeRequested(true);
      time.tap(direction);
    },
    onLongPress: () => {
      setHolding(true);
      setTimeRequested(true);
      time.hold(direction);
    },
    onPressOut: () => {
      setHolding(false);
      time.release();
    },
  });
  function pause() {
    use();
    toggleTimer({ recipeId });
    // isPaused still has the value from before the toggle in this closure. If it is true, the
    // press has just resumed the timer.
    log(isPaused ? 'gc.tool_bar.timer_resumed' : 'gc.tool_bar.timer_paused');
  }
  return (
    <Animated.View entering={StretchInX} exiting={StretchOutX} style={{ flex: 1, flexDirection: 'row' }}>
      <TimerControls
        text={isPaused && !isTimeRequested ? 'PAUSED' : clock}
        color={color}
        outline={isIdle ? 'textPrimary' : isPaused ? 'surfaceDestructiveSecondary' : 'surfaceAccent'}
        close={{ onFocus: use, onPress: toggle }}
        less={{ disabled: !time.canShorten, onFocus: use, ...change(-1) }}
        more={{ disabled: !time.canAdd, onFocus: use, ...change(1) }}
        pause={{
          icon: canPause && isPaused ? 'playCircle' : 'pauseCircle',
          color: isPaused ? 'surfaceAccent' : undefined,
          isPaused,
          disabled: !canPause,
          onFocus: use,
          onPress: pause,
        }}
      />
    </Animated.View>
  );
}
