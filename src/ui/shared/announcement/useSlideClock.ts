import { useLayoutEffect, useRef, useState } from 'react';
import { cancelAnimation, Easing, ReduceMotion, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStable } from '@/ui/shared/useStable';

const MAX_PROGRESS = 100;
const SLIDE_MS = 7000;

/** Shows slide after slide. The clock is the movement of the bar that the user sees, from 0 to 100. */
export function useSlideClock(slideCount: number) {
  const [index, setIndex] = useState(0);
  const fill = useSharedValue(0);
  const isPaused = useRef(false);

  /** A tap and the end of a slide can meet: each only leaves the slide that it was meant for. */
  const step = useStable((from: number, by: 1 | -1) => {
    const next = from + by;
    if (next < 0 || next >= slideCount) return;
    setIndex((shown) => (shown === from ? next : shown));
  });

  const run = useStable((from: number) => {
    if (isPaused.current) return;
    fill.value = withTiming(
      MAX_PROGRESS,
      {
        duration: ((MAX_PROGRESS - from) / MAX_PROGRESS) * SLIDE_MS,
        // An even pace: only so does a slide that was paused stay as long as the others.
        easing: Easing.linear,
        // It is a clock: without it, all slides would pass at once.
        reduceMotion: ReduceMotion.Never,
      },
      (isFinished) => {
        'worklet';
        if (isFinished) scheduleOnRN(step, index, 1);
      },
    );
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each slide starts the clock anew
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
