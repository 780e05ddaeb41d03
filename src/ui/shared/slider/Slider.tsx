import { memo, useContext, useEffect, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { systemLog } from '@/base/log';
import { impactLight } from '@/platform/haptics';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { getMaxWordScale } from '@/ui/design/controls/titleScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE } from '@/ui/design/theme/Typography';
import { adjustable } from '@/ui/shared/adjustable';
import { useFingerPan } from '@/ui/shared/useFingerPan';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { SliderAreaContext } from './SliderArea';
import SnapPointText, { type SnapPointLabel } from './SnapPointText';
import { getReachedSnapPoint, getSnapPointDistance, getThumbPosition, THUMB_SIZE } from './snapping';

export interface SliderProps {
  /** Number of points at which the thumb can stop. */
  snapPoints: number;
  /** One label per snap point. Their texts must differ. */
  snapPointsText?: readonly SnapPointLabel[];
  selectedIndex?: number;
  /** Colours of the track from left to right. */
  backgroundGradient?: readonly string[];
  onIndexChange?: (index: number) => void;
  /** Called whenever the thumb moves. During a drag, its position may be between two snap points, for example 2.5. */
  onSliderMove?: (position: number) => void;
  accessibilityLabel?: string;
}

const TRACK_HEIGHT = 12;
const TICK_WIDTH = 2;
const TICK_MARGIN = 30;
const DRAGGED_SCALE = 1.1;

/** A slider whose thumb always stops at one of its snap points. */
const Slider = memo(function Slider({
  snapPoints,
  snapPointsText,
  selectedIndex = 0,
  backgroundGradient,
  onIndexChange,
  onSliderMove,
  accessibilityLabel,
}: SliderProps) {
  const [width, setWidth] = useState(0);
  const [index, setIndex] = useState(selectedIndex);
  const offset = useSharedValue(0);
  const scale = useSharedValue(1);
  const step = getSnapPointDistance(width, snapPoints);
  const styles = useStyles({ gradient: backgroundGradient?.join() });

  const measure = (measured: number) => {
    // Move the thumb if the slider has another width now, for example because a tablet was rotated.
    if (measured !== width) offset.value = index * getSnapPointDistance(measured, snapPoints);
    setWidth(measured);
  };

  const snapTo = useStableCallback((next: number) => {
    offset.value = withSpring(next * step);
    onSliderMove?.(next);
    setIndex(next);
  });

  /**
   * The last index that the parent has set or received. During a quick drag, the thumb may move on before the parent
   * responds.
   */
  const known = useRef(selectedIndex);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only changes by the parent move the thumb
  useEffect(() => {
    if (selectedIndex !== index && selectedIndex !== known.current) snapTo(selectedIndex);
  }, [selectedIndex]);

  const reportIndex = useStableCallback(() => {
    if (index === known.current) return;
    known.current = index;
    onIndexChange?.(index);
    impactLight();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: reported once per change
  useEffect(() => reportIndex(), [index]);

  // Positions of the thumb when the drag began and now, in points from the left. A ref, because the shared value of the
  // UI thread would arrive late.
  const drag = useRef({ origin: 0, offset: 0 });
  const { gesture } = useFingerPan({
    enabled: true,
    holdDuration: 0,
    alongside: useContext(SliderAreaContext),
    onGestureStart: () => {
      drag.current = { origin: offset.value, offset: offset.value };
      scale.value = DRAGGED_SCALE;
    },
    onGestureChange: ({ translationX }) => {
      const draggedOffset = drag.current.origin + translationX;
      if (draggedOffset >= 0 && draggedOffset <= width - THUMB_SIZE) {
        drag.current.offset = draggedOffset;
        offset.value = draggedOffset;
      }
      const position = getThumbPosition(drag.current.offset, step);
      onSliderMove?.(position);
      setIndex((current) => getReachedSnapPoint(position, current));
    },
    onGestureEnd: () => {
      snapTo(Math.round(getThumbPosition(drag.current.offset, step)));
      scale.value = 1;
    },
  });
  const thumb = useAnimatedStyle(() => ({
    transform: [{ translateX: offset.value }, { scale: scale.value }],
  }));

  const labelCount = snapPointsText?.length ?? snapPoints;
  useEffect(() => {
    if (labelCount !== snapPoints) {
      systemLog.error('Error: snapPointsText.length must equal to snapPoints');
    }
  }, [labelCount, snapPoints]);

  const ticks = useMemo(() => {
    // Enlarge the press areas of the ticks, but don't let those of neighbouring ticks overlap.
    const sideways = Math.max(0, Math.min(TICK_MARGIN, (step - TICK_WIDTH) / 2));
    const hitSlop = { top: TICK_MARGIN, bottom: TICK_MARGIN, left: sideways, right: sideways };
    return Array.from({ length: snapPoints }, (_, point) => (
      <PressableOpacity
        key={String(point)}
        role="none"
        accessible={false}
        focusable={false}
        hitSlop={hitSlop}
        onPress={() => snapTo(point)}
        style={styles.tick}
      />
    ));
  }, [snapPoints, step, styles, snapTo]);

  const { fontSize } = useTheme().typography.caption1.regular;
  // All labels have the same text size. It is limited so that no word in the middle labels is broken.
  const growth = Math.min(
    MAX_TEXT_SCALE,
    ...(snapPointsText ?? []).slice(1, -1).map(({ text }) => getMaxWordScale(text, fontSize, step)),
  );
  const labels = useMemo(
    () =>
      snapPointsText?.map(({ text, subText }, point) => (
        <SnapPointText
          key={text}
          text={text}
          subText={subText}
          isFirst={point === 0}
          isLast={point > 0 && point === snapPointsText.length - 1}
          width={step}
          growth={growth}
          onPress={() => snapTo(point)}
        />
      )),
    [snapPointsText, step, growth, snapTo],
  );

  const label = snapPointsText?.[index];
  return (
    <View
      {...adjustable({
        label: accessibilityLabel,
        now: index,
        max: snapPoints - 1,
        text: label ? [label.text, label.subText].filter(Boolean).join(', ') : String(index + 1),
        onChange: snapTo,
      })}
      onLayout={({ nativeEvent }) => measure(nativeEvent.layout.width)}
      style={styles.root}
    >
      <View style={styles.row}>
        <View style={styles.track}>{ticks}</View>
        <GestureDetector gesture={gesture}>
          <Animated.View testID="thumb" style={[styles.thumb, thumb]}>
            <View style={styles.thumbCentre} />
          </Animated.View>
        </GestureDetector>
      </View>
      {labels && <View style={styles.labels}>{labels}</View>}
    </View>
  );
});
export default Slider;

const useStyles = makeStyles(({ colors, spacing }, { gradient }: { gradient: string | undefined }) => ({
  root: { width: '100%' },
  row: { height: THUMB_SIZE, justifyContent: 'center' },
  track: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    height: TRACK_HEIGHT,
    paddingHorizontal: spacing.sm,
    borderRadius: TRACK_HEIGHT / 2,
    backgroundColor: colors.surfaceLoading,
    ...(gradient && { backgroundImage: `linear-gradient(to right, ${gradient})` }),
  },
  tick: { width: TICK_WIDTH, height: TRACK_HEIGHT, backgroundColor: colors.surfacePrimaryBackground },
  thumb: {
    position: 'absolute',
    left: 0,
    width: THUMB_SIZE,
    height: THUMB_SIZE,
    padding: spacing.xs,
    borderRadius: THUMB_SIZE / 2,
    backgroundColor: colors.surfacePrimaryBackground,
  },
  thumbCentre: { flex: 1, borderRadius: THUMB_SIZE / 2, backgroundColor: colors.surfaceSecondary },
  labels: { flexDirection: 'row' },
}));
