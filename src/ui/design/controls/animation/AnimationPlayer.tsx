import LottieView from 'lottie-react-native';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { AnimationPlayerProps } from './types';

export default function AnimationPlayer({
  document,
  stillFrame,
  isPaused,
  loop,
  speed,
  resizeMode,
  onEnd,
}: AnimationPlayerProps) {
  const view = useRef<LottieView>(null);
  const isStill = stillFrame !== undefined;
  // Keep the first value: on phones, the animation restarts when `autoPlay` changes.
  const [startsAtOnce] = useState(!isPaused && !isStill);

  const wasPaused = useRef(isPaused);
  useEffect(() => {
    if (wasPaused.current === isPaused || isStill) return;
    wasPaused.current = isPaused;
    if (isPaused) view.current?.pause();
    else view.current?.resume();
  }, [isPaused, isStill]);

  return (
    <LottieView
      ref={view}
      source={document as never}
      autoPlay={startsAtOnce}
      progress={isStill ? (stillFrame - document.ip) / (document.op - document.ip) : undefined}
      loop={loop}
      speed={speed}
      resizeMode={resizeMode}
      onAnimationFinish={(isCancelled) => {
        if (!isCancelled) onEnd();
      }}
      style={StyleSheet.absoluteFill}
    />
  );
}
