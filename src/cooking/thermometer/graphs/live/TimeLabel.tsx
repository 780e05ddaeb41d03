import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import type { Scrub } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { Typography } from '@/ui/design/theme/Typography';

const FADE_MS = 150;

interface Props {
  /** Takes the text, so that a new one draws nothing but this label. */
  ref: Ref<Pick<GraphTextHandle, 'timeTextOnChange'>>;
  scrub: Scrub;
  horizontalPadding: number;
  canvasWidth: number;
}

/** The time of the sample under the finger, above it. It keeps its last text while it fades. */
export function TimeLabel({ ref, scrub, horizontalPadding, canvasWidth }: Props) {
  const { isActive, indicatorLineX } = scrub;
  const [timeText, setTimeText] = useState('');
  useImperativeHandle(ref, () => ({ timeTextOnChange: setTimeText }), []);

  const width = useSharedValue(0);
  const opacity = useDerivedValue(() => withTiming(isActive.value ? 1 : 0, { duration: FADE_MS }));
  const place = useAnimatedStyle(() => {
    const mostLeft = canvasWidth - width.value - horizontalPadding;
    const left = Math.max(horizontalPadding, Math.min(indicatorLineX.value - width.value / 2, mostLeft));
    return { opacity: opacity.value, transform: [{ translateX: left }] };
  });
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => {
        width.value = nativeEvent.layout.width;
      }}
      style={[styles.label, place]}
    >
      <Typography variant="headline" mode="bold">
        {timeText}
      </Typography>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ label: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' } });
