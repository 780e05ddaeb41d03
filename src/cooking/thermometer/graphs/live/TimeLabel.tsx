import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { separateLayerStyle } from '@/cooking/thermometer/graphs/plot/separateLayerStyle';
import type { Scrub } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { Typography } from '@/ui/design/theme/Typography';

const FADE_MS = 150;
/** Width of the longest time text. */
const BOX_WIDTH = 80;

interface Props {
  /** Handle with which the graph sets the text. */
  ref: Ref<Pick<GraphTextHandle, 'timeTextOnChange'>>;
  scrub: Scrub;
  canvasWidth: number;
}

/** Time of the sample under the finger, at the top of the graph. The last text stays while the label fades out. */
export function TimeLabel({ ref, scrub, canvasWidth }: Props) {
  const { isActive, indicatorLineX } = scrub;
  // With a fixed width, the text needn't be measured on every move.
  const width = BOX_WIDTH * useTextScale();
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

/** Returns only a string, so that a new time renders nothing else. */
function TimeText({ ref }: Pick<Props, 'ref'>): string {
  const [timeText, setTimeText] = useState('');
  useImperativeHandle(ref, () => ({ timeTextOnChange: setTimeText }), []);
  return timeText;
}

const styles = StyleSheet.create({
  label: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none', ...separateLayerStyle },
});
