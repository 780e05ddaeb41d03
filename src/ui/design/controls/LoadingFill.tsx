import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

interface Props {
  /** From 0 to 100. */
  percentage: SharedValue<number>;
  style: StyleProp<ViewStyle>;
}

/** The part of a button that fills up while its work goes on. */
export default function LoadingFill({ percentage, style }: Props) {
  const width = useAnimatedStyle(() => ({ width: `${percentage.value}%` }));
  return <Animated.View style={[style, width]} />;
}
