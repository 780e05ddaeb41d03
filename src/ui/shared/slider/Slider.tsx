import { memo, useContext, useEffect, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { systemLog } from '@/base/log';
import { impactLight } from '@/platform/haptics';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { getWordGrowth } from '@/ui/design/controls/titleGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH } from '@/ui/design/theme/Typography';
import { adjustable } from '@/ui/shared/adjustable';
import { useFingerPan } from '@/ui/shared/useFingerPan';
import { useStable } from '@/ui/shared/useStable';
import { SliderAreaContext } from './SliderArea';
import SnapPointText, { type SnapPointLabel } from './SnapPointText';
import { followPosition, getPosition, getStep, THUMB_SIZE } from './snapping';

export interface SliderProps {
  /** How many points the thumb can rest on. */
  snapPoints: number;
  /** One label for each, with distinct texts. */
  snapPointsText?: readonly SnapPointLabel[];
  selectedIndex?: number;
  /** Colours the track from left to right. */
  backgroundGradient?: readonly string[];
  onIndexChange?: (index: number) => void;
  /** Told where the thumb is between the points, 2.5 for instance, while it is dragged. */
  onSliderMove?: (position: number) => void;
  /** Names the control to screen readers. */
  accessibilityLabel?: string;
}

const TRACK_HEIGHT = 12;
const TICK_WIDTH = 2;
const TICK_MARGIN = 30;
const DRAGGED_SCALE = 1.1;

/** A slider whose thumb always comes to rest on one of its points. */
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
  const step = getStep(width, snapPoints);
  const styles = useStyles({ gradient: backgroundGradient?.join() });

  const measure = (measured: number) => {
    // Another width puts the points elsewhere, as when a tablet is turned.
    if (measured !== width) offset.value = index * getStep(measured, snapPoints);
    setWidth(measured);
  };

  const snapTo = useStable((next: number) => {
    offset.value = withSpring(next * step);
    onSliderMove?.(next);
    setIndex(next);
  });

  /** The index that the owner knows. While it answers to a quick drag, the thumb may be further already. */
  const known = useRef(selectedIndex);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the owner's own changes move the thumb
  useEffect(() => {
    if (selectedIndex !== index && selectedIndex !== known.current) snapTo(selectedIndex);
  }, [selectedIndex]);

  const tellIndex = useStable(() => {
    if (index === known.current) return;
    known.current = index;
    onIndexChange?.(index);
    impactLight();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each change
  useEffect(() => tellIndex(), [index]);

  // Both in points from the left. The display thread's own value would come back late.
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
      const wanted = drag.current.origin + translationX;
      if (wanted >= 0 && wanted <= width - THUMB_SIZE) {
        drag.current.offset = wanted;
        offset.value = wanted;
      }
      const position = getPosition(drag.current.offset, step);
      onSliderMove?.(position);
      setIndex((current) => followPosition(position, current));
    },
    onGestureEnd: () => {
      snapTo(Math.round(getPosition(drag.current.offset, step)));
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
    // Where the points are close, each takes the presses that are nearest to it.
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
  // The labels keep one size, in which no word of those in between is broken.
  const growth = Math.min(
    MAX_GROWTH,
    ...(snapPointsText ?? []).slice(1, -1).map(({ text }) => getWordGrowth(text, fontSize, step)),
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
