/*
 * Draws a dot with a faint halo on one line of the graph, at the horizontal position held in the
 * shared scrub values. Position, height and size are worked out in worklets on the UI thread, so a
 * moving finger causes no React render here. Only the active flag reaches React state, which then
 * hands the line's corners to the worklets.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  useAnimatedReaction,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withSpring,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { type GraphPath, getYAtX } from './graphPath';
import { separateLayerStyle } from './separateLayerStyle';
import type { Scrub } from './useGraphGesture';

const CIRCLE_RADIUS = 4;
const CIRCLE_RADIUS_MULTIPLIER = 6;
/**
 * 4 times 6 gives 24, so the halo view is 48 wide and high. Its left and top of -24 put its centre
 * on the origin, so the translation moves the centre, not a corner, onto the line.
 */
const HALO_RADIUS = CIRCLE_RADIUS * CIRCLE_RADIUS_MULTIPLIER;
const spring = { mass: 1, stiffness: 1000, damping: 50, velocity: 0 };

interface Props {
  scrub: Scrub;
  color: string;
  path: GraphPath;
}

/** Dot that follows the finger along a line. */
export const SelectionDot = memo(function SelectionDot({ scrub, color, path }: Props) {
  const { isActive, indicatorLineX } = scrub;
  // The line's corners, for the UI thread. They are only copied while a finger is on the graph, because there are many
  // and they change with each reading.
  const corners = useSharedValue<Pick<GraphPath, 'xs' | 'ys'>>({ xs: [], ys: [] });
  const [isNeeded, setNeeded] = useState(false);
  useAnimatedReaction(
    () => isActive.value,
    (isTouched) => scheduleOnRN(setNeeded, isTouched),
  );
  useEffect(() => {
    // The corners stay after the finger lifts, so the dot keeps its height while it shrinks.
    if (isNeeded) corners.value = { xs: path.xs, ys: path.ys };
  }, [isNeeded, corners, path]);

  const scale = useDerivedValue(() => withSpring(isActive.value ? 1 : 0, spring));
  const place = useAnimatedStyle(() => {
    const x = indicatorLineX.value;
    // Empty corners, a gap or an x outside the line give undefined, which hides the dot.
    const y = getYAtX(corners.value, x);
    return {
      opacity: y === undefined ? 0 : 1,
      transform: [{ translateX: x }, { translateY: y ?? 0 }, { scale: scale.value }],
    };
  });
  return (
    <Animated.View style={[styles.halo, place]}>
      <View style={styles.shade} />
      <View style={[styles.dot, { backgroundColor: color }]} />
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  halo: {
    position: 'absolute',
    left: -HALO_RADIUS,
    top: -HALO_RADIUS,
    width: 2 * HALO_RADIUS,
    height: 2 * HALO_RADIUS,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
    ...separateLayerStyle,
  },
  shade: {
    ...StyleSheet.absoluteFill,
    borderRadius: HALO_RADIUS,
    backgroundColor: deprecatedTheme.dark.colors.text,
    opacity: 0.05,
  },
  dot: {
    width: 2 * CIRCLE_RADIUS,
    height: 2 * CIRCLE_RADIUS,
    borderRadius: CIRCLE_RADIUS,
    boxShadow: '0 0 4px rgba(0, 0, 0, 0.5)',
  },
});
