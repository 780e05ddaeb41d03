import { useEffect, useState } from 'react';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isTimerHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { Icon } from '@/ui/design/controls/Icon';
import { Typography } from '@/ui/design/theme/Typography';
import { Ring } from '../shared/Ring';
import { TimerRow } from '../toolbar/TimerRow';
import { CARD_SIZE, IconCardButton, ToolbarCard } from '../toolbar/ToolbarCard';
import { useTool } from '../toolbar/useTool';
import { getClockText } from './stepTime';
import { useStepTime } from './useStepTime';

const CLOSE_MS = 5000;
const LABEL_MS = 2000;
const PAUSE_SIZE = 20;
const RING_THICKNESS = 1.5;

interface Props {
  /** Takes the whole toolbar, with its buttons. */
  isOpen: boolean;
  toggle: () => void;
}

/** The time that the step still takes. A press opens the row that changes it, which closes when nobody uses it. */
export function Timer({ isOpen, toggle }: Props) {
  const speak = useSpokenNames();
  const { recipeId, log } = useTool();
  const { toggleTimer } = useSliceActions('GuidedCooking');
  const time = useStepTime();
  const { isIdle, isPaused, canPause } = time;
  /** Somebody changes a paused timer, and sees what comes of it. */
  const [isTimeAsked, setTimeAsked] = useState(false);
  const [isHolding, setHolding] = useState(false);
  const [uses, setUses] = useState(0);
  const use = () => setUses((count) => count + 1);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each use begins anew
  useEffect(() => {
    if (!isOpen || isHolding) return;
    const timer = setTimeout(toggle, CLOSE_MS);
    return () => clearTimeout(timer);
  }, [isOpen, isHolding, uses, toggle]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each use begins anew
  useEffect(() => {
    if (!isTimeAsked || isHolding) return;
    const timer = setTimeout(setTimeAsked, LABEL_MS, false);
    return () => clearTimeout(timer);
  }, [isTimeAsked, isHolding, uses]);

  // Whether the oven still counts, nobody knows while it isn't heard.
  const isHeard = useAppSelector((state) => isTimerHeardSelector(state, { recipeId, timer: time.timer }));
  const clock = isHeard ? getClockText(time.left) : '--';
  const color = isIdle ? 'textPrimary' : isPaused ? 'textDestructiveSecondary' : 'textAccent';
  if (!isOpen) {
    if (isIdle) return <IconCardButton label={speak('timer')} icon="timer" color="borderPrimary" />;
    return (
      <ToolbarCard
        label={`${clock} ${speak('timer')}`}
        backgroundColor="surfacePrimaryCard"
        onPress={time.canAdd || canPause ? toggle : undefined}
      >
        <Ring size={CARD_SIZE} thickness={RING_THICKNESS} share={isHeard ? time.share : 0} color={color} />
        {isPaused ? (
          <Icon name="pause" color={color} size={PAUSE_SIZE} />
        ) : (
          <Typography variant="caption2" color={color} maxFontSizeMultiplier={1}>
            {clock}
          </Typography>
        )}
      </ToolbarCard>
    );
  }

  const change = (direction: 1 | -1) => ({
    onPress: () => {
      use();
      setTimeAsked(true);
      time.tap(direction);
    },
    onLongPress: () => {
      setHolding(true);
      setTimeAsked(true);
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
    log(isPaused ? 'gc.tool_bar.timer_resumed' : 'gc.tool_bar.timer_paused');
  }
  return (
    <TimerRow
      text={isPaused && !isTimeAsked ? 'PAUSED' : clock}
      color={color}
      outline={isIdle ? 'textPrimary' : isPaused ? 'surfaceDestructiveSecondary' : 'surfaceAccent'}
      close={{ onFocus: use, onPress: toggle }}
      less={{ disabled: !time.canTake, onFocus: use, ...change(-1) }}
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
  );
}
