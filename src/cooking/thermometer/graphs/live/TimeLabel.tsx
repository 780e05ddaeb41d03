import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { ownLayer } from '@/cooking/thermometer/graphs/plot/ownLayer';
import type { Scrub } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { Typography } from '@/ui/design/theme/Typography';

const FADE_MS = 150;
/** Of the longest time. */
const BOX_WIDTH = 80;

interface Props {
  /** Takes the text. */
  ref: Ref<Pick<GraphTextHandle, 'timeTextOnChange'>>;
  scrub: Scrub;
  canvasWidth: number;
}

/** The time of the sample under the finger, above it. It keeps its last text while it fades. */
export function TimeLabel({ ref, scrub, canvasWidth }: Props) {
  const { isActive, indicatorLineX } = scrub;
  // A box of one width: a text is not measured with each move.
  const width = BOX_WIDTH * useTextGrowth();
  const opacity = useDerivedValue(() => withTiming(isActive.value ? 1 : 0, { duration: FADE_MS }));
  const place = useAnimatedStyle(() => {
    const left = Math.max(0, Math.min(indicatorLineX.value - width / 2, canvasWidth - width));
    return { opacity: opacity.value, transform: [{ translateX: left }] };
  });
  return (
    <Animated.View style={[styles.label, { width }, place]}>
      <Typography variant="headline" mode="bold" textAlign="center">
        <TimeText ref={ref} />
      </Typography>
    </Animated.View>
  );
}

/** Only a string, so that a new time draws nothing but its digits. */
function TimeText({ ref }: Pick<Props, 'ref'>): string {
  const [timeText, setTimeText] = useState('');
  useImperativeHandle(ref, () => ({ timeTextOnChange: setTimeText }), []);
  return timeText;
}

const styles = StyleSheet.create({
  label: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none', ...ownLayer },
});
