import { memo, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import {
  GestureDetector,
  type TapGestureActiveEvent,
  useCompetingGestures,
  useTapGesture,
} from 'react-native-gesture-handler';
import { allowVerticalScroll } from '@/platform/gestures/browserScroll';
import { usePressFilter } from '@/ui/design/controls/presses';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import { MIN_TOUCH_SIZE } from '@/ui/design/tokens/touch';
import { adjustable } from '@/ui/shared/adjustable';
import { type PanEvent, useFingerPan } from '@/ui/shared/useFingerPan';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface CustomSliderProps {
  /** Value of the slider, from 0 to 100. */
  value?: number;
  /** Called with the value at which the thumb was released. The parent must pass it back as `value`. */
  onSlidingComplete: (value: number) => void;
  disabled?: boolean;
  /** Colour of the thumb and of the filled part of the track. */
  color?: ColorName;
  /** Makes the slider shorter on very small screens and with large texts, to leave room for its label. */
  useBreakpointWidth?: boolean;
  accessibilityLabel: string;
}

const MAX = 100;
const STRIDE = 10;
const WIDTH = 160;
const WIDTHS = { base: 120, sm: WIDTH };
const LARGE_TEXT = 1.3;
const THUMB_SIZE = 10;
const TRACK_HEIGHT = 4;

/** A slider for a percentage. The thumb jumps to the finger wherever the slider is touched. */
export const CustomSlider = memo(function CustomSlider({
  value = 0,
  onSlidingComplete,
  disabled = false,
  color = 'surfaceAccent',
  useBreakpointWidth = false,
  accessibilityLabel,
}: CustomSliderProps) {
  const screenWidth = useBreakpointValue(WIDTHS);
  const fittingWidth = useTextScale() > LARGE_TEXT ? WIDTHS.base : screenWidth;
  const width = useBreakpointWidth ? fittingWidth : WIDTH;
  const trackLength = width - THUMB_SIZE;
  const styles = useStyles({ color, width });

  /** Value under the finger. Undefined while the slider isn't touched. */
  const [sliding, setSliding] = useState<number>();
  const latest = useRef(0);
  const follow = ({ x }: Pick<PanEvent, 'x'>) => {
    const share = Math.min(Math.max((x - THUMB_SIZE / 2) / trackLength, 0), 1);
    latest.current = Math.round(share * MAX);
    setSliding(latest.current);
  };
  const complete = (isCancelled = false) => {
    setSliding(undefined);
    // Ignore the value if the slider was disabled during the touch, or if the touch was cancelled because the finger
    // scrolls the page.
    if (!disabled && !isCancelled) onSlidingComplete(latest.current);
  };
  const { gesture: pan } = useFingerPan({
    enabled: !disabled,
    holdDuration: 0,
    onGestureStart: follow,
    onGestureChange: follow,
    onGestureEnd: complete,
  });
  const { counts } = usePressFilter();
  const press = useStableCallback((event: TapGestureActiveEvent) => {
    if (!counts({ pageX: event.absoluteX, pageY: event.absoluteY })) return;
    follow(event);
    complete();
  });
  const config = useMemo(
    () => ({ ...allowVerticalScroll, enabled: !disabled, runOnJS: true, onActivate: press }),
    [disabled, press],
  );
  const tap = useTapGesture(config);

  const now = Math.round(sliding ?? value);
  const offset = (Math.min(Math.max(now, 0), MAX) / MAX) * trackLength;
  return (
    <GestureDetector gesture={useCompetingGestures(pan, tap)}>
      <View
        {...adjustable({
          label: accessibilityLabel,
          now,
          max: MAX,
          text: undefined,
          onChange: onSlidingComplete,
          largeStep: STRIDE,
          disabled,
        })}
        style={styles.root}
      >
        <View style={styles.track}>
          <View style={[styles.filled, { width: offset }]} />
        </View>
        <View style={[styles.thumb, { left: offset }]} />
      </View>
    </GestureDetector>
  );
});

const useStyles = makeStyles(({ colors }, { color, width }: { color: ColorName; width: number }) => ({
  root: { width, height: MIN_TOUCH_SIZE, justifyContent: 'center' },
  track: { height: TRACK_HEIGHT, borderRadius: TRACK_HEIGHT / 2, backgroundColor: colors.borderNeutral },
  filled: { height: TRACK_HEIGHT, borderRadius: TRACK_HEIGHT / 2, backgroundColor: colors[color] },
  thumb: { position: 'absolute', width: THUMB_SIZE, height: THUMB_SIZE, backgroundColor: colors[color] },
}));
