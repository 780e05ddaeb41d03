/*
 * Lays out the buttons that close, shorten, lengthen and pause a time, with the time in a pill
 * between them. All values and handlers come from the caller; the row adds only the icons, spoken
 * labels and layout. Control runs from a button straight to the caller's handlers, and the new
 * time returns as `text`. An enabled button that is disabled or unmounted calls `onPressOut`
 * itself, so a held press doesn't go on without an end.
 */
import { useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { CARD_SIZE } from './ToolbarCard';

/**
 * `onPressOut` is redeclared without a parameter because the button calls it from an effect, too,
 * where there is no touch event to pass.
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
   * Unlike the other buttons, this one gets its icon from the caller. The caller has to keep the
   * icon in line with `isPaused`, from which the label follows.
   */
  pause: Press & { icon: IconName; color?: ColorName; isPaused: boolean };
}

/** What changes a time: it takes the whole toolbar. */
export function TimerRow({ text, color, outline, close, less, more, pause }: Props) {
  const speak = useSpokenNames();
  const styles = useStyles({ outline });
  // Separates the flag for the label from the props that the button accepts.
  const { isPaused, ...pausePress } = pause;
  return (
    <View style={styles.row}>
      <TimerControlButton icon="close" label={speak('close')} {...close} />
      <TimerControlButton icon="minus" label={speak('lessTime')} {...less} />
      <View role="timer" style={styles.pill}>
        <Typography variant="caption2" color={color} maxFontSizeMultiplier={2}>
          {text}
        </Typography>
      </View>
      <TimerControlButton icon="addCircle" label={speak('moreTime')} {...more} />
      <TimerControlButton label={isPaused ? speak('resume') : speak('pause')} {...pausePress} />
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
 * The default colour applies only while the button is enabled; a disabled one is drawn in the
 * neutral colour whatever was passed.
 */
function TimerControlButton({ icon, label, color = 'surfaceSecondary', ...press }: ControlProps) {
  const isOff = !!press.disabled;
  // Nobody hears of a finger that is lifted when the button has gone from under it.
  const letGo = useEffectEvent(() => press.onPressOut?.());
  // Depends on `isOff` alone, so new handlers from a render don't end a press. Going from enabled
  // to disabled runs the cleanup once; a button that was disabled all along has none. The call
  // also comes if nothing was held, so handlers must allow for that.
  useEffect(() => {
    if (!isOff) return () => letGo();
  }, [isOff]);
  return (
    <PressableOpacity accessibilityLabel={label} hitSlop={getHitSlop(ICON_SIZE)} {...press}>
      <Icon name={icon} color={press.disabled ? 'surfaceNeutral' : color} size={ICON_SIZE} />
    </PressableOpacity>
  );
}

const PILL_WIDTH = 168;

/**
 * The pill is as high as a toolbar card, and half of that height as radius makes its ends round:
 * 48 / 2 = 24.
 */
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
