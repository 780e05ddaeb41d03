import { memo, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import {
  GestureDetector,
  type TapGestureActiveEvent,
  useCompetingGestures,
  useTapGesture,
} from 'react-native-gesture-handler';
import { scrollsUpAndDown } from '@/platform/gestures/browserScroll';
import { usePressJudge } from '@/ui/design/controls/presses';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import { LEAST_TARGET } from '@/ui/design/tokens/touch';
import { adjustable } from '@/ui/shared/adjustable';
import { type PanEvent, useFingerPan } from '@/ui/shared/useFingerPan';
import { useStable } from '@/ui/shared/useStable';

interface CustomSliderProps {
  /** 0 to 100. */
  value?: number;
  /** Told the value on which the thumb was let go. The owner shows it from then on. */
  onSlidingComplete: (value: number) => void;
  disabled?: boolean;
  /** Of the thumb and of the track up to it. */
  color?: ColorName;
  /** Makes the slider shorter where it leaves its label no room: on the smallest screens and beside large texts. */
  useBreakpointWidth?: boolean;
  /** Names the control to screen readers. */
  accessibilityLabel: string;
}

const MAX = 100;
const STRIDE = 10;
const WIDTH = 160;
const WIDTHS = { base: 120, sm: WIDTH };
const LARGE_TEXT = 1.3;
const THUMB_SIZE = 10;
const TRACK_HEIGHT = 4;

/** A slider for a share of the whole, which follows the finger from wherever it is touched. */
export const CustomSlider = memo(function CustomSlider({
  value = 0,
  onSlidingComplete,
  disabled = false,
  color = 'surfaceAccent',
  useBreakpointWidth = false,
  accessibilityLabel,
}: CustomSliderProps) {
  const screenWidth = useBreakpointValue(WIDTHS);
  const fittingWidth = useTextGrowth() > LARGE_TEXT ? WIDTHS.base : screenWidth;
  const width = useBreakpointWidth ? fittingWidth : WIDTH;
  const way = width - THUMB_SIZE;
  const styles = useStyles({ color, width });

  /** Where the finger is, until it leaves. */
  const [sliding, setSliding] = useState<number>();
  const latest = useRef(0);
  const follow = ({ x }: Pick<PanEvent, 'x'>) => {
    const share = Math.min(Math.max((x - THUMB_SIZE / 2) / way, 0), 1);
    latest.current = Math.round(share * MAX);
    setSliding(latest.current);
  };
  const complete = (isTakenAway = false) => {
    setSliding(undefined);
    // It may have been locked under the finger, or the finger scrolls the page and began here.
    if (!disabled && !isTakenAway) onSlidingComplete(latest.current);
  };
  const { gesture: pan } = useFingerPan({
    enabled: !disabled,
    holdDuration: 0,
    onGestureStart: follow,
    onGestureChange: follow,
    onGestureEnd: complete,
  });
  const { counts } = usePressJudge();
  const press = useStable((event: TapGestureActiveEvent) => {
    if (!counts({ pageX: event.absoluteX, pageY: event.absoluteY })) return;
    follow(event);
    complete();
  });
  const config = useMemo(
    () => ({ ...scrollsUpAndDown, enabled: !disabled, runOnJS: true, onActivate: press }),
    [disabled, press],
  );
  const tap = useTapGesture(config);

  const now = Math.round(sliding ?? value);
  const offset = (Math.min(Math.max(now, 0), MAX) / MAX) * way;
  return (
    <GestureDetector gesture={useCompetingGestures(pan, tap)}>
      <View
        {...adjustable({
          label: accessibilityLabel,
          now,
          max: MAX,
          text: undefined,
          onChange: onSlidingComplete,
          stride: STRIDE,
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
  root: { width, height: LEAST_TARGET, justifyContent: 'center' },
  track: { height: TRACK_HEIGHT, borderRadius: TRACK_HEIGHT / 2, backgroundColor: colors.borderNeutral },
  filled: { height: TRACK_HEIGHT, borderRadius: TRACK_HEIGHT / 2, backgroundColor: colors[color] },
  thumb: { position: 'absolute', width: THUMB_SIZE, height: THUMB_SIZE, backgroundColor: colors[color] },
}));
