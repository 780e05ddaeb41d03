import { type ReactNode, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { getHiddenProps } from '@/ui/design/controls/drawer/inertProps';
import { useStableCallback } from '@/ui/shared/useStableCallback';

const SLIDE_MS = 400;

interface Props {
  /** Position at which the page starts. 0 if it doesn't slide in. */
  from: number;
  /** Position to which the page moves. 0 is in view. */
  to: number;
  onArrived: () => void;
  children: ReactNode;
}

/** One of several pages side by side. If `to` changes while the page is moving, it continues from where it is. */
export function SlidingPage({ from, to, onArrived, children }: Props) {
  const offset = useSharedValue(from);
  const arrive = useStableCallback(onArrived);
  useEffect(() => {
    offset.value = withTiming(to, { duration: SLIDE_MS }, (isFinished) => {
      'worklet';
      if (isFinished) scheduleOnRN(arrive);
    });
  }, [to, offset, arrive]);
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  return (
    <Animated.View {...getHiddenProps(to !== 0)} style={[StyleSheet.absoluteFill, place]}>
      {children}
    </Animated.View>
  );
}
