import type { ViewProps } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';

interface Props extends ViewProps {
  /** In ms. */
  duration?: number;
  /** "in" is gone at once when it is taken away, and "out" is there at once. */
  only?: 'in' | 'out';
}

/** Fades in when it comes, and out when it is taken away, over whatever takes its place. */
export const Fade = ({ duration = 300, only, ...view }: Props) => (
  <Animated.View
    {...view}
    entering={only === 'out' ? undefined : FadeIn.duration(duration)}
    exiting={only === 'in' ? undefined : FadeOut.duration(duration)}
  />
);
