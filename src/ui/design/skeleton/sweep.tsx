import { type PropsWithChildren, useEffect, useState } from 'react';
import { Animated, View, type ViewStyle } from 'react-native';

/** How long the band takes from the left of the screen to the right. */
const SWEEP_MS = 3000;

/** From 0 to 1, again and again, on the phone's own thread: it goes on while the app works on the data. */
export function useSweep(isMoving: boolean): Animated.Value {
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (!isMoving) return;
    const sweep = Animated.loop(
      Animated.timing(progress, { toValue: 1, duration: SWEEP_MS, useNativeDriver: true }),
    );
    sweep.start();
    return () => sweep.stop();
  }, [isMoving, progress]);
  return progress;
}

/** What a shape is cut out of. */
export const Frame = (props: PropsWithChildren<{ style: ViewStyle }>) => <View {...props} />;

interface BandProps {
  progress: Animated.Value;
  /** Where the shape that shows the band begins. */
  x: number;
  /** Of the screen. */
  width: number;
  image: string;
}

/** The part of the light band that lies over one shape. */
export function Band({ progress, x, width, image }: BandProps) {
  const translateX = progress.interpolate({ inputRange: [0, 1], outputRange: [-width, width] });
  return (
    <Animated.View
      style={{
        position: 'absolute',
        top: 0,
        bottom: 0,
        left: -x,
        width,
        backgroundImage: image,
        transform: [{ translateX }],
      }}
    />
  );
}
