import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { makeSpokenNames } from '@/i18n/makeSpokenNames';
import { useSliceActions } from '@/state/access/hooks';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { Ring } from '../page/Ring';
import { CARD_SIZE, IconCardButton, ToolbarCard } from '../toolbar/ToolbarCard';
import { useTool } from '../toolbar/useTool';
import { getClockText } from './stepTime';
import { useStepTime } from './useStepTime';

const useNames = makeSpokenNames(
  { timer: 'Timer', close: 'Close', less: 'Less time', more: 'More time', pause: 'Pause', resume: 'Resume' },
  {
    timer: 'Minuterie',
    close: 'Fermer',
    less: 'Moins de temps',
    more: 'Plus de temps',
    pause: 'Pause',
    resume: 'Reprendre',
  },
);

const CLOSE_MS = 5000;
const LABEL_MS = 2000;
const ICON_SIZE = 28;
const PAUSE_SIZE = 20;
const RING_THICKNESS = 1.5;

interface Props {
  /** Takes the whole toolbar, with its buttons. */
  isOpen: boolean;
  toggle: () => void;
}

/** The time that the step still takes. A press opens the row that changes it, which closes when nobody uses it. */
export function Timer({ isOpen, toggle }: Props) {
  const names = useNames();
  const styles = useStyles();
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

  const clock = getClockText(time.left);
  const color = isIdle ? 'textPrimary' : isPaused ? 'textDestructiveSecondary' : 'textAccent';
  if (!isOpen) {
    if (isIdle) return <IconCardButton label={names.timer} icon="timer" color="borderPrimary" />;
    return (
      <ToolbarCard
        label={`${clock} ${names.timer}`}
        backgroundColor="surfacePrimaryCard"
        onPress={time.canAdd || canPause ? toggle : undefined}
      >
        <Ring size={CARD_SIZE} thickness={RING_THICKNESS} share={time.share} color={color} />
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
    <View style={styles.row}>
      <TimerControlButton icon="close" label={names.close} onFocus={use} onPress={toggle} />
      <TimerControlButton
        icon="minus"
        label={names.less}
        disabled={!time.canTake}
        onFocus={use}
        {...change(-1)}
      />
      <View role="timer" style={[styles.pill, isPaused && styles.paused, isIdle && styles.idle]}>
        <Typography variant="caption2" color={color} maxFontSizeMultiplier={2}>
          {isPaused && !isTimeAsked ? 'PAUSED' : clock}
        </Typography>
      </View>
      <TimerControlButton
        icon="addCircle"
        label={names.more}
        disabled={!time.canAdd}
        onFocus={use}
        {...change(1)}
      />
      <TimerControlButton
        icon={canPause && isPaused ? 'playCircle' : 'pauseCircle'}
        color={isPaused ? 'surfaceAccent' : undefined}
        label={isPaused ? names.resume : names.pause}
        disabled={!canPause}
        onFocus={use}
        onPress={pause}
      />
    </View>
  );
}

interface ControlProps extends Omit<PressableOpacityProps, 'style' | 'children'> {
  icon: IconName;
  label: string;
  color?: ColorName;
}

function TimerControlButton({ icon, label, color = 'surfaceSecondary', ...press }: ControlProps) {
  return (
    <PressableOpacity accessibilityLabel={label} hitSlop={getHitSlop(ICON_SIZE)} {...press}>
      <Icon name={icon} color={press.disabled ? 'surfaceNeutral' : color} size={ICON_SIZE} />
    </PressableOpacity>
  );
}

const PILL_WIDTH = 168;

const useStyles = makeStyles(({ colors }) => ({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-evenly' },
  pill: {
    width: PILL_WIDTH,
    height: CARD_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CARD_SIZE / 2,
    ...border(1, 'solid', colors.surfaceAccent),
  },
  paused: { borderColor: colors.surfaceDestructiveSecondary },
  idle: { borderColor: colors.textPrimary },
}));
