import { useLayoutEffect, useRef, useState } from 'react';
import { cancelAnimation, Easing, ReduceMotion, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/shared/useStableCallback';

const MAX_PROGRESS = 100;
const SLIDE_MS = 7000;

/** Decides which slide is shown. A slide ends when the animation of its progress bar, from 0 to 100, has finished. */
export function useSlideClock(slideCount: number) {
  const [index, setIndex] = useState(0);
  const fill = useSharedValue(0);
  const isPaused = useRef(false);

  /**
   * Changes the slide, if slide `from` is still shown. A tap and the end of a slide may coincide, and must not advance
   * by two.
   */
  const step = useStableCallback((from: number, by: 1 | -1) => {
    const next = from + by;
    if (next < 0 || next >= slideCount) return;
    setIndex((shown) => (shown === from ? next : shown));
  });

  const run = useStableCallback((from: number) => {
    if (isPaused.current) return;
    fill.value = withTiming(
      MAX_PROGRESS,
      {
        duration: ((MAX_PROGRESS - from) / MAX_PROGRESS) * SLIDE_MS,
        // Use linear easing, so that a paused slide is shown for as long as the others.
        easing: Easing.linear,
        // Ignore "reduce motion". Otherwise the animation would end at once, and all slides would pass in a moment.
        reduceMotion: ReduceMotion.Never,
      },
      (isFinished) => {
        'worklet';
        if (isFinished) scheduleOnRN(step, index, 1);
      },
    );
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each slide restarts the clock
  useLayoutEffect(() => {
    fill.value = 0;
    run(0);
  }, [index, fill, run]);

  return {
    index,
    fill,
    next: () => step(index, 1),
    previous: () => step(index, -1),
    pause: () => {
      isPaused.current = true;
      cancelAnimation(fill);
    },
    resume: () => {
      if (!isPaused.current) return;
      isPaused.current = false;
      run(fill.value);
    },
  };
}
