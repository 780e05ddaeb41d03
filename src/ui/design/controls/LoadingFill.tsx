import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

interface Props {
  /** Progress from 0 to 100. */
  percentage: SharedValue<number>;
  style: StyleProp<ViewStyle>;
}

export default function LoadingFill({ percentage, style }: Props) {
  const width = useAnimatedStyle(() => ({ width: `${percentage.value}%` }));
  return <Animated.View style={[style, width]} />;
}
