import { type ReactNode, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { outOfSight } from '@/ui/design/controls/drawer/outOfReach';
import { useStable } from '@/ui/shared/useStable';

const SLIDE_MS = 400;

interface Props {
  /** Where the page comes from; 0 when it simply is there. */
  from: number;
  /** Where it belongs now: 0 in view. */
  to: number;
  /** The page stands in its place. */
  onArrived: () => void;
  children: ReactNode;
}

/** One of several pages beside each other. Told to go elsewhere on its way, it turns from where it is. */
export function SlidingPage({ from, to, onArrived, children }: Props) {
  const offset = useSharedValue(from);
  const arrive = useStable(onArrived);
  useEffect(() => {
    offset.value = withTiming(to, { duration: SLIDE_MS }, (isFinished) => {
      'worklet';
      if (isFinished) scheduleOnRN(arrive);
    });
  }, [to, offset, arrive]);
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  return (
    <Animated.View {...outOfSight(to !== 0)} style={[StyleSheet.absoluteFill, place]}>
      {children}
    </Animated.View>
  );
}
