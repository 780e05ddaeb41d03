import lottie, { type AnimationItem } from 'lottie-web/build/player/lottie_light';
import { type ComponentRef, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AnimationPlayerProps } from './types';

const fits = { contain: 'xMidYMid meet', cover: 'xMidYMid slice' } as const;

export default function AnimationPlayer({
  document,
  stillFrame,
  isPaused,
  loop,
  speed,
  resizeMode,
  onEnd,
}: AnimationPlayerProps) {
  const box = useRef<ComponentRef<typeof View>>(null);
  const playing = useRef<AnimationItem>(null);
  const end = useEffectEvent(onEnd);

  // Use a layout effect, which runs before the browser paints. So there is no gap between two animations.
  useLayoutEffect(() => {
    const animation = lottie.loadAnimation({
      container: box.current as unknown as Element,
      // Pass a copy, because the library modifies the data that it receives.
      animationData: structuredClone(document),
      autoplay: false,
      rendererSettings: { preserveAspectRatio: fits[resizeMode] },
    });
    animation.addEventListener('complete', () => end());
    playing.current = animation;
    return () => animation.destroy();
  }, [document, resizeMode]);

  useLayoutEffect(() => {
    const animation = playing.current;
    if (!animation) return;
    animation.setLoop(loop);
    animation.setSpeed(speed);
    if (stillFrame !== undefined) animation.goToAndStop(stillFrame, true);
    else if (isPaused) animation.pause();
    else animation.play();
  }, [loop, speed, stillFrame, isPaused]);

  return <View ref={box} style={StyleSheet.absoluteFill} />;
}
