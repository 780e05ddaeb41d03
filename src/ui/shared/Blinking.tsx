import { type ReactNode, useEffect } from 'react';
import Animated, { useAnimatedStyle, useSharedValue, withRepeat, withTiming } from 'react-native-reanimated';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

interface Props {
  isOn: boolean;
  /** The least opacity. */
  to?: number;
  /** Of each way, in ms. */
  duration?: number;
  children: ReactNode;
}

/** Fades away and comes back, again and again while it is on. */
export function Blinking({ isOn, to = 0, duration = 500, children }: Props) {
  const opacity = useSharedValue(1);
  const isMotionReduced = useReduceMotion();
  const isMoving = isOn && !isMotionReduced;
  useEffect(() => {
    // Set first: that stops a fade that runs.
    opacity.value = 1;
    if (isMoving) opacity.value = withRepeat(withTiming(to, { duration }), -1, true);
  }, [isMoving, opacity, to, duration]);
  const style = useAnimatedStyle(() => ({ opacity: opacity.value }));
  return <Animated.View style={style}>{children}</Animated.View>;
}
