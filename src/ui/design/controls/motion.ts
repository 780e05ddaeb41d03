import { Animated, LayoutAnimation } from 'react-native';
import { isMotionReduced } from './useReduceMotion';

/** `Animated.timing`, which takes no time where the user asked for less motion. */
export const timing: typeof Animated.timing = (value, config) =>
  Animated.timing(value, isMotionReduced() ? { ...config, duration: 0 } : config);

/** What changes its place with the next drawing glides there, unless the user asked for less motion. */
export function glideNext(movement = LayoutAnimation.Presets.easeInEaseOut): void {
  if (!isMotionReduced()) LayoutAnimation.configureNext(movement);
}
