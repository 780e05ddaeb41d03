import { vi } from 'vitest';

/**
 * Use the frames of the outer window, because Reanimated replaces those of this window with timers that tests control.
 */
const outside = window.top ?? window;

/** React renders, runs effects, and renders what these have changed, each in its own task. */
const TASKS = 4;

/** Waits until React has done its pending work. Tasks run in the order in which they were requested. */
async function flushReact(): Promise<void> {
  const { port1, port2 } = new MessageChannel();
  for (let task = 0; task < TASKS; task += 1) {
    await new Promise((resolve) => {
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
  }
  port1.close();
}

/** Waits until the page has rendered a frame. Uses real time, also with fake timers, and works on busy machines. */
export async function nextFrame(): Promise<void> {
  await new Promise((resolve) => outside.requestAnimationFrame(resolve));
  await flushReact();
}

const STABLE_FRAMES = 6;

export async function awaitStableValue(read: () => number): Promise<number> {
  let last = Number.NaN;
  for (let stableFrames = 0; stableFrames < STABLE_FRAMES; stableFrames += 1) {
    await nextFrame();
    const now = read();
    if (now !== last) stableFrames = 0;
    last = now;
  }
  return last;
}

/**
 * Waits for a change of the page. Returns the number of frames until then, which depends less on the machine than the
 * time does. Unlike `expect.poll`, this doesn't advance fake timers.
 */
export async function waitUntil(isReached: () => unknown): Promise<number> {
  let frames = 0;
  for (; !isReached(); frames += 1) await nextFrame();
  await flushReact();
  return frames;
}

/** Waits for a change of a page that uses fake timers, and advances them by 1 ms for each frame. */
export async function advanceTimersUntil(isReached: () => unknown): Promise<void> {
  while (!isReached()) {
    vi.advanceTimersByTime(1);
    await nextFrame();
  }
  await flushReact();
}
