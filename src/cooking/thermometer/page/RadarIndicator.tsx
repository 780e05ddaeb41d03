/*
 * Draws a dot inside two rings and a translucent disc, all around the same centre. While the
 * marker pulses, the rings and the disc grow and fade out together and the dot stays still. With
 * reduced motion, the marker is drawn at rest whatever the caller asks for.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

/**
 * SensorMarker uses this for its column's width and to centre it vertically, so the frame must
 * really have this size.
 */
export const RADAR_INDICATOR_SIZE = 26;
const OUTER = 20;
const INNER = 12;
const DOT = 8;
/**
 * Both the disc's opacity at rest and the start of its pulse, so the disc doesn't jump when the
 * pulse begins.
 */
const DISC_OPACITY = 0.5;

interface Props {
  color: ColorName;
  isHighlighted?: boolean;
  /** Whether waves move around the dot. */
  enablePulseAnimation?: boolean;
}

/** Marker of a sensor. */
export const RadarIndicator = memo(function RadarIndicator(props: Props) {
  const { color, isHighlighted = false, enablePulseAnimation = false } = props;
  const styles = useStyles({ color, isHighlighted });
  // The hook stands first because `&&` would skip it on some renders if it came after the prop.
  const isMoving = !useReduceMotion() && enablePulseAnimation;
  return (
    <View style={styles.frame}>
      <Animated.View style={[styles.circle, styles.outer, isMoving && ringPulse]} />
      <Animated.View style={[styles.circle, styles.inner, isMoving && ringPulse]} />
      <Animated.View style={[styles.circle, styles.disc, isMoving && discPulse]} />
      <View style={[styles.circle, styles.dot]} />
    </View>
  );
});

/**
 * Each round ends invisible, which hides the jump back to the start. The outer ring grows from 20
 * to 30 and so passes the frame of 26.
 */
const pulseFrom = (opacity: number) =>
  ({
    animationName: {
      from: { opacity, transform: [{ scale: 1 }] },
      to: { opacity: 0, transform: [{ scale: 1.5 }] },
    },
    animationDuration: 2000,
    animationTimingFunction: 'ease-in-out',
    animationIterationCount: 'infinite',
  }) as const;
const ringPulse = pulseFrom(1);
const discPulse = pulseFrom(DISC_OPACITY);

/** Style of a circle in the middle of the frame, inside its border. */
const circle = (size: number) => {
  // Absolute positions count from the inner edge of the frame's border, which is 1 wide. The dot
  // of 8 gets (26 - 8) / 2 - 1 = 8, and a circle of 20 gets 2.
  const margin = (RADAR_INDICATOR_SIZE - size) / 2 - 1;
  return { left: margin, top: margin, width: size, height: size, borderRadius: size / 2 };
};

/**
 * The frame has its border even without a highlight, only transparent, because circle() relies on
 * that width.
 */
const useStyles = makeStyles(
  ({ colors }, { color, isHighlighted }: { color: ColorName; isHighlighted: boolean }) => {
    // A hairline is about 0.33 on screens with three pixels per point, so the minimum keeps the
    // rings at 0.5 there.
    const ring = { borderWidth: Math.max(0.5, StyleSheet.hairlineWidth), borderColor: colors[color] };
    return {
      frame: {
        width: RADAR_INDICATOR_SIZE,
        height: RADAR_INDICATOR_SIZE,
        borderRadius: RADAR_INDICATOR_SIZE / 2,
        borderWidth: 1,
        borderColor: isHighlighted ? colors.textAccent : 'transparent',
      },
      circle: { position: 'absolute' },
      outer: { ...circle(OUTER), ...ring },
      inner: { ...circle(INNER), ...ring },
      disc: { ...circle(OUTER), backgroundColor: colors[color], opacity: DISC_OPACITY },
      dot: { ...circle(DOT), backgroundColor: colors[color] },
    };
  },
);
