import { useEffect } from 'react';
import { type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';

const DRAWING_MS = 800;

/** From 0 to 1: how far a graph's lines are drawn. With `animated` they are drawn from the left when they appear. */
export function useLineAnimation(animated: boolean): { lineAnimationState: SharedValue<number> } {
  const lineAnimationState = useSharedValue(animated ? 0 : 1);
  useEffect(() => {
    lineAnimationState.value = animated ? withTiming(1, { duration: DRAWING_MS }) : 1;
  }, [animated, lineAnimationState]);
  return { lineAnimationState };
}
