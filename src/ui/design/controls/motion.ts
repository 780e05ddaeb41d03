import { Animated, LayoutAnimation } from 'react-native';
import { isMotionReduced } from './useReduceMotion';

/** Like `Animated.timing`, but the change is immediate if the user prefers reduced motion. */
export const timing: typeof Animated.timing = (value, config) =>
  Animated.timing(value, isMotionReduced() ? { ...config, duration: 0 } : config);

/** Animates the layout changes of the next render, unless the user prefers reduced motion. */
export function animateNextLayout(movement = LayoutAnimation.Presets.easeInEaseOut): void {
  if (!isMotionReduced()) LayoutAnimation.configureNext(movement);
}
