import type { ViewProps } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';

interface Props extends ViewProps {
  /** Duration of each fade, in ms. */
  duration?: number;
  /** "in" fades in but disappears at once. "out" appears at once but fades out. */
  only?: 'in' | 'out';
}

/** Fades in when mounted. When unmounted, fades out over whatever replaces it. */
export const Fade = ({ duration = 300, only, ...view }: Props) => (
  <Animated.View
    {...view}
    entering={only === 'out' ? undefined : FadeIn.duration(duration)}
    exiting={only === 'in' ? undefined : FadeOut.duration(duration)}
  />
);
