import { useEffect } from 'react';
import { type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';

const DRAWING_MS = 800;

/** Returns the part of the lines that is drawn, from 0 to 1. With `animated`, the lines appear from left to right. */
export function useLineAnimation(animated: boolean): { lineAnimationState: SharedValue<number> } {
  const lineAnimationState = useSharedValue(animated ? 0 : 1);
  useEffect(() => {
    lineAnimationState.value = animated ? withTiming(1, { duration: DRAWING_MS }) : 1;
  }, [animated, lineAnimationState]);
  return { lineAnimationState };
}
