import { useMemo, useState } from 'react';
import { View } from 'react-native';
import { GestureDetector, type PanGestureActiveEvent, usePanGesture } from 'react-native-gesture-handler';
import Animated, {
  useAnimatedReaction,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { formatTime } from '@/base/time/durations';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { allowVerticalScroll } from '@/platform/gestures/browserScroll';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import type { PlayerTimes } from './usePlayerState';

interface Props extends PlayerTimes {
  seekTo: (seconds: number) => void;
  onDragStart: () => void;
  onDragEnd: () => void;
}

/** Width of the margins and the mute button beside the track, in points. */
const BESIDE_TRACK = 88;
const AREA_HEIGHT = 16;
const TRACK_HEIGHT = 4;
/** How far an arrow key or a screen reader's gesture moves the video. */
const STEP_SECONDS = 5;

export function Seekbar({
  durationValue,
  currentTimeValue,
  bufferedPositionValue,
  seekTo,
  onDragStart,
  onDragEnd,
}: Props) {
  const seekbarWidth = useDimensions().deviceWidth - BESIDE_TRACK;
  const styles = useStyles({ seekbarWidth });
  const getAccessibleName = useAccessibilityNames();
  const isDragging = useSharedValue(false);
  const dragPosition = useSharedValue(0);

  const progressPercentage = useDerivedValue(() =>
    durationValue.value > 0 ? (currentTimeValue.value / durationValue.value) * 100 : 0,
  );
  const position = useDerivedValue(() =>
    isDragging.value ? dragPosition.value : (`${progressPercentage.value}%` as const),
  );
  const progress = useAnimatedStyle(() => ({ width: position.value }));
  const handle = useAnimatedStyle(() => ({ left: position.value }));
  const buffer = useAnimatedStyle(() => {
    const part = durationValue.value > 0 ? bufferedPositionValue.value / durationValue.value : 0;
    return { width: `${Math.max(0, part) * 100}%` };
  });

  const config = useMemo(
    () => ({
      ...allowVerticalScroll,
      minDistance: 0,
      hitSlop: { vertical: AREA_HEIGHT },
      onActivate: () => {
        'worklet';
        isDragging.value = true;
        scheduleOnRN(onDragStart);
      },
      onUpdate: ({ x }: PanGestureActiveEvent) => {
        'worklet';
        dragPosition.value = Math.min(Math.max(x, 0), seekbarWidth);
        currentTimeValue.value = (dragPosition.value / seekbarWidth) * durationValue.value;
      },
      onDeactivate: ({ x, canceled }: { x: number; canceled: boolean }) => {
        'worklet';
        isDragging.value = false;
        const end = Math.min(Math.max(x, 0), seekbarWidth);
        // Ignore the position if the gesture was cancelled: the user scrolled the page and only touched the bar.
        if (!canceled) scheduleOnRN(seekTo, (end / seekbarWidth) * durationValue.value);
        scheduleOnRN(onDragEnd);
      },
    }),
    [isDragging, dragPosition, currentTimeValue, durationValue, seekbarWidth, seekTo, onDragStart, onDragEnd],
  );
  const drag = usePanGesture(config);

  const [steps, setSteps] = useState({ now: 0, max: 0 });
  useAnimatedReaction(
    () => ({
      now: Math.floor(currentTimeValue.value / STEP_SECONDS),
      max: Math.floor(durationValue.value / STEP_SECONDS),
    }),
    (next, last) => {
      if (next.now !== last?.now || next.max !== last.max) scheduleOnRN(setSteps, next);
    },
  );
  const step = (seconds: number) => {
    const time = Math.min(Math.max(currentTimeValue.value + seconds, 0), durationValue.value);
    // Update the shown position here, because a paused video doesn't report it.
    currentTimeValue.value = time;
    seekTo(time);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return;
    event.preventDefault();
    step(event.key === 'ArrowRight' ? STEP_SECONDS : -STEP_SECONDS);
  };
  return (
    <GestureDetector gesture={drag}>
      <View
        testID="seekArea"
        accessible={true}
        role="slider"
        aria-label={getAccessibleName('position')}
        aria-valuemin={0}
        aria-valuemax={steps.max * STEP_SECONDS}
        aria-valuenow={steps.now * STEP_SECONDS}
        aria-valuetext={formatTime(steps.now * STEP_SECONDS)}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) =>
          step(nativeEvent.actionName === 'increment' ? STEP_SECONDS : -STEP_SECONDS)
        }
        // Properties for the arrow keys, which only browsers support.
        {...({ tabIndex: 0, onKeyDown } as object)}
        style={styles.area}
      >
        <View style={styles.track}>
          <Animated.View style={[styles.buffer, buffer]} />
          <Animated.View style={[styles.progress, progress]} />
        </View>
        <Animated.View style={[styles.handle, handle]} />
      </View>
    </GestureDetector>
  );
}

const useStyles = makeStyles(({ colors }, { seekbarWidth }: { seekbarWidth: number }) => {
  const fill = { position: 'absolute', left: 0, height: '100%', borderRadius: TRACK_HEIGHT / 2 } as const;
  return {
    area: { flex: 1, height: AREA_HEIGHT, justifyContent: 'center' },
    track: {
      width: seekbarWidth,
      height: TRACK_HEIGHT,
      borderRadius: TRACK_HEIGHT / 2,
      backgroundColor: `${colors.dropShadow}66`,
    },
    buffer: { ...fill, backgroundColor: colors.text },
    progress: { ...fill, backgroundColor: colors.primary },
    handle: {
      position: 'absolute',
      width: AREA_HEIGHT,
      height: AREA_HEIGHT,
      marginLeft: -AREA_HEIGHT / 2,
      borderRadius: AREA_HEIGHT / 2,
      backgroundColor: colors.primary,
    },
  };
});
