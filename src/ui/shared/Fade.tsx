import type { ViewProps } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';

interface Props extends ViewProps {
  /** In ms. */
  duration?: number;
}

/** Fades in when it comes, and out when it is taken away. */
export const Fade = ({ duration = 300, ...view }: Props) => (
  <Animated.View {...view} entering={FadeIn.duration(duration)} exiting={FadeOut.duration(duration)} />
);
