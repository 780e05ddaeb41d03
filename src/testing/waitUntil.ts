import { vi } from 'vitest';

/** The animation library replaces this page's own frames by timers, which tests move. */
const outside = window.top ?? window;

/** React draws, runs the effects of that, and draws what these change, each in a task of its own. */
const TASKS = 4;

/** Lets React do what it was asked for. Its tasks and these are done in the order in which they were given. */
async function letReactWork(): Promise<void> {
  const { port1, port2 } = new MessageChannel();
  for (let task = 0; task < TASKS; task += 1) {
    await new Promise((resolve) => {
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
  }
  port1.close();
}

/** Real time in which the page can draw, also while a test holds the clock. A busy machine has drawn by then, too. */
export async function nextFrame(): Promise<void> {
  await new Promise((resolve) => outside.requestAnimationFrame(resolve));
  await letReactWork();
}

const STILL_FRAMES = 6;

/** The value once it has stopped changing. */
export async function settle(read: () => number): Promise<number> {
  let last = Number.NaN;
  for (let still = 0; still < STILL_FRAMES; still += 1) {
    await nextFrame();
    const now = read();
    if (now !== last) still = 0;
    last = now;
  }
  return last;
}

/**
 * Waits for a change of the page, and gives the number of frames until then: a busy machine draws few of them, but late. Unlike
 * `expect.poll`, it leaves fake timers where they are.
 */
export async function waitUntil(isReached: () => unknown): Promise<number> {
  let frames = 0;
  for (; !isReached(); frames += 1) await nextFrame();
  await letReactWork();
  return frames;
}

/** The same for a page that draws by the clock that the test holds: it goes on by a moment for each frame. */
export async function runUntil(isReached: () => unknown): Promise<void> {
  while (!isReached()) {
    vi.advanceTimersByTime(1);
    await nextFrame();
  }
  await letReactWork();
}
