/*
 * Draws a round mark centred on a point of the graph, with an optional pulse behind it. The
 * scrub's shared value drives the scale of the whole mark, so the pulse shrinks away together with
 * the disc and the core. The pulse is a repeating keyframe animation that needs no state here.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, withSpring } from 'react-native-reanimated';
import type { Scrub } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

const INDICATOR_RADIUS = 5;
const INDICATOR_BORDER_MULTIPLIER = 1.4;
/**
 * 5 * 1.4 = 7, so the disc is 14 wide and shows as a rim of 2 around the core.
 */
const BORDER_RADIUS = INDICATOR_RADIUS * INDICATOR_BORDER_MULTIPLIER;
/**
 * Critical damping would be about 63 here. At 50 the spring settles quickly with a slight
 * overshoot.
 */
const spring = { mass: 1, stiffness: 1000, damping: 50 };

interface Props {
  x: number;
  y: number;
  color: string;
  /** Whether the mark pulsates, as it should for a running cook. */
  isPulsating: boolean;
  scrub: Scrub;
}

/** Marks the current end of a line. It is hidden while the user looks at earlier samples. */
export function LiveEndMarker({ x, y, color, isPulsating, scrub: { isActive } }: Props) {
  // The shadow appends "33" to this colour as a hex alpha of 20%, so the colour has to be in the
  // form #rrggbb.
  const { textPrimary } = useTheme().colors;
  const isMotionReduced = useReduceMotion();
  // The shared value is read inside the animated style, so the mark reacts to a finger without a
  // new render.
  const size = useAnimatedStyle(() => ({
    transform: [{ scale: withSpring(isActive.value ? 0 : 1, spring) }],
  }));
  return (
    <View style={[styles.place, { left: x, top: y }]}>
      <Animated.View style={[styles.centre, size]}>
        {isPulsating && !isMotionReduced && (
          <Animated.View style={[styles.disc, pulse, { backgroundColor: color }]} />
        )}
        <View
          style={[styles.disc, { backgroundColor: textPrimary, boxShadow: `2px 2px 4px ${textPrimary}33` }]}
        />
        <View style={[styles.core, { backgroundColor: color }]} />
      </Animated.View>
    </View>
  );
}

/**
 * The place has no size and the centre is shifted by -7 both ways, so x and y mark the middle,
 * which is also the origin of the scaling.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', width: 0, height: 0, pointerEvents: 'none' },
  centre: {
    position: 'absolute',
    left: -BORDER_RADIUS,
    top: -BORDER_RADIUS,
    width: 2 * BORDER_RADIUS,
    height: 2 * BORDER_RADIUS,
  },
  disc: { ...StyleSheet.absoluteFill, borderRadius: BORDER_RADIUS },
  core: {
    position: 'absolute',
    left: BORDER_RADIUS - INDICATOR_RADIUS,
    top: BORDER_RADIUS - INDICATOR_RADIUS,
    width: 2 * INDICATOR_RADIUS,
    height: 2 * INDICATOR_RADIUS,
    borderRadius: INDICATOR_RADIUS,
  },
});

/**
 * Starts at the disc's size and fades out while its radius grows from 7 to 21.
 */
const pulse = {
  animationName: {
    from: { opacity: 0.5, transform: [{ scale: 1 }] },
    to: { opacity: 0, transform: [{ scale: 3 }] },
  },
  animationDuration: '1.5s',
  animationIterationCount: 'infinite',
} as const;
