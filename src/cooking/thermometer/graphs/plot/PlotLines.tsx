import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { type Stroke, Strokes } from './Strokes';
import { separateLayerStyle } from './separateLayerStyle';
import type { Scrub } from './useGraphGesture';
import { useLineAnimation } from './useLineAnimation';
import type { Plot } from './usePlot';

/** Opacity of the lines to the right of the finger. */
const BEYOND_FINGER_OPACITY = 0.3;
const SHADING = 0.15;

interface Props {
  plot: Plot;
  lineThickness: number;
  hasShading?: boolean;
  scrub: Scrub;
  /** Whether the lines are drawn from left to right when they appear. */
  animated?: boolean;
}

/**
 * Lines of a graph. They are only redrawn when their samples change. While a finger moves, only a mask slides over
 * them: lines are bright to the left of the finger, and faint to its right.
 */
export const PlotLines = memo(function PlotLines(props: Props) {
  const { plot, lineThickness, hasShading = true, scrub, animated = false } = props;
  const { lineAnimationState } = useLineAnimation(animated);
  const { colors } = useTheme();
  const { width, lines } = plot;
  const drawing = useMemo(() => {
    const strokes = lines.flatMap(({ key, color: name, path, gradientPath, ...line }): Stroke[] => {
      if (!path) return [];
      const color = colors[name];
      const thickness = line.lineThickness ?? lineThickness;
      const own = { id: key, commands: path.commands, color, thickness };
      if (!gradientPath || !hasShading) return [own];
      return [own, { id: `${key}.shading`, commands: gradientPath, color, opacity: SHADING }];
    });
    return <Strokes strokes={strokes} />;
  }, [lines, colors, lineThickness, hasShading]);

  const { isActive, pathEnd } = scrub;
  const [isScrubbed, setScrubbed] = useState(false);
  useAnimatedReaction(
    () => isActive.value,
    (next, last) => {
      if (last !== null && next !== last) scheduleOnRN(setScrubbed, next);
    },
  );
  const window = useAnimatedStyle(() => ({
    transform: [{ translateX: (pathEnd.value * lineAnimationState.value - 1) * width }],
  }));
  const content = useAnimatedStyle(() => ({
    transform: [{ translateX: (1 - pathEnd.value * lineAnimationState.value) * width }],
  }));
  return (
    <>
      {isScrubbed && <View style={[styles.layer, styles.beyond, { width }]}>{drawing}</View>}
      <Animated.View style={[styles.layer, styles.window, { width }, window]}>
        <Animated.View style={[styles.layer, { width }, content]}>{drawing}</Animated.View>
      </Animated.View>
    </>
  );
});

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    left: 0,
    top: 0,
    bottom: 0,
    pointerEvents: 'none',
    ...separateLayerStyle,
  },
  window: { overflow: 'hidden' },
  beyond: { opacity: BEYOND_FINGER_OPACITY },
});
