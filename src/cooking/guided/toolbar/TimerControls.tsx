/*
 * Row of controls around a time: close, less, the time itself, more, and pause or resume. It keeps
 * no time of its own; the caller passes the finished text, the colours and the press handlers, and
 * each set of handlers is spread onto one button. The buttons also report the end of a press when
 * they are disabled or removed, so a caller can rely on `onPressOut` to stop what a hold has
 * started.
 */
import { useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { CARD_SIZE } from './ToolbarCard';

/**
 * Handlers and settings for one button. Style and children are left out because the button sets
 * its content itself. `onPressOut` takes no event, since it is also called without one.
 */
interface Press extends Omit<PressableOpacityProps, 'style' | 'children' | 'onPressOut'> {
  onPressOut?: () => void;
}

interface Props {
  text: string;
  color: ColorName;
  outline: ColorName;
  close: Press;
  less: Press;
  more: Press;
  /**
   * The caller chooses the icon and colour here, while `isPaused` only selects the label.
   */
  pause: Press & { icon: IconName; color?: ColorName; isPaused: boolean };
}

/** Buttons for changing a time. They take the whole toolbar. */
export function TimerControls({ text, color, outline, close, less, more, pause }: Props) {
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles({ outline });
  // `isPaused` is taken out so that it isn't passed on to the pressable with the other props.
  const { isPaused, ...pausePress } = pause;
  return (
    <View style={styles.row}>
      <TimerControlButton icon="close" label={getAccessibleName('close')} {...close} />
      <TimerControlButton icon="minus" label={getAccessibleName('lessTime')} {...less} />
      <View role="timer" style={styles.pill}>
        <Typography variant="caption2" color={color} maxFontSizeMultiplier={2}>
          {text}
        </Typography>
      </View>
      <TimerControlButton icon="addCircle" label={getAccessibleName('moreTime')} {...more} />
      <TimerControlButton
        label={isPaused ? getAccessibleName('resume') : getAccessibleName('pause')}
        {...pausePress}
      />
    </View>
  );
}

interface ControlProps extends Press {
  icon: IconName;
  label: string;
  color?: ColorName;
}

const ICON_SIZE = 28;

/**
 * `disabled` stays within `press`, so it reaches the pressable as well as the colour and the
 * effect.
 */
function TimerControlButton({ icon, label, color = 'surfaceSecondary', ...press }: ControlProps) {
  const isOff = !!press.disabled;
  // Call `onPressOut` if the button is disabled or removed while it is held. Otherwise it wouldn't be called.
  const endPress = useEffectEvent(() => press.onPressOut?.());
  // The cleanup exists only while the button is enabled. It runs when `isOff` turns true or the
  // button unmounts, whether or not a finger is down, so `onPressOut` has to tolerate a call
  // without a press before it.
  useEffect(() => {
    if (!isOff) return () => endPress();
  }, [isOff]);
  return (
    <PressableOpacity accessibilityLabel={label} hitSlop={getHitSlop(ICON_SIZE)} {...press}>
      <Icon name={icon} color={press.disabled ? 'surfaceNeutral' : color} size={ICON_SIZE} />
    </PressableOpacity>
  );
}

/**
 * A fixed width keeps the buttons in place while the text changes its length.
 */
const PILL_WIDTH = 168;

const useStyles = makeStyles(({ colors }, { outline }: Pick<Props, 'outline'>) => ({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-evenly' },
  pill: {
    width: PILL_WIDTH,
    height: CARD_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CARD_SIZE / 2,
    ...border(1, 'solid', colors[outline]),
  },
}));
