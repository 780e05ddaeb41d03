import { type PropsWithChildren, useEffect, useState } from 'react';
import { Animated, View, type ViewStyle } from 'react-native';

/** Time in which the light band crosses the screen, in ms. */
const SWEEP_MS = 3000;

/**
 * Returns an animated value that repeatedly runs from 0 to 1. The phone itself runs the animation, so it continues
 * while the app processes data.
 */
export function useLightBandProgress(isMoving: boolean): Animated.Value {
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

/** A container that cuts the light band to the outline of a shape. */
export const ShapeFrame = (props: PropsWithChildren<{ style: ViewStyle }>) => <View {...props} />;

interface BandProps {
  progress: Animated.Value;
  /** Left edge of the shape on the screen. */
  x: number;
  /** Width of the screen. */
  width: number;
  image: string;
}

/** The part of the light band that is visible in one shape. */
export function LightBand({ progress, x, width, image }: BandProps) {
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
