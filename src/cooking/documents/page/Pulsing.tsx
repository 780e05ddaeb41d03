import { type ReactNode, useEffect } from 'react';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

const LARGEST = 1.25;
const HALF_PULSE_MS = 1000;

/** Grows and shrinks repeatedly, to draw attention to a button. */
export function Pulsing({ isOn, children }: { isOn: boolean; children: ReactNode }) {
  const scale = useSharedValue(1);
  const isMotionReduced = useReduceMotion();
  const isMoving = isOn && !isMotionReduced;
  useEffect(() => {
    // Setting the value stops a running animation.
    scale.value = 1;
    if (!isMoving) return;
    const grow = withTiming(LARGEST, { duration: HALF_PULSE_MS, easing: Easing.out(Easing.ease) });
    const shrink = withTiming(1, { duration: HALF_PULSE_MS, easing: Easing.in(Easing.ease) });
    scale.value = withRepeat(withSequence(grow, shrink), -1);
  }, [isMoving, scale]);
  const style = useAnimatedStyle(() => ({ transform: [{ scale: scale.value }] }));
  return <Animated.View style={style}>{children}</Animated.View>;
}
