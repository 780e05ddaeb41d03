/*
 * Draws a plain dot whose negative offsets of one radius put its centre, not its corner, on the
 * given point.
 */
import { StyleSheet, View } from 'react-native';

const RADIUS = 5;

/** Marks the current end of a line. */
export const EndDot = ({ x, y, color }: { x: number; y: number; color: string }) => (
  <View style={[styles.dot, { backgroundColor: color, transform: [{ translateX: x }, { translateY: y }] }]} />
);

/**
 * The dot ignores touches, so it can't interrupt scrubbing.
 */
const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    left: -RADIUS,
    top: -RADIUS,
    width: 2 * RADIUS,
    height: 2 * RADIUS,
    borderRadius: RADIUS,
    pointerEvents: 'none',
  },
});
