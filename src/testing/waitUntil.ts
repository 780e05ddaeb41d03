import { vi } from 'vitest';

/** The animation library replaces this page's own frames by timers, which tests move. */
const outside = window.top ?? window;

/** Real time in which the page can draw, also while a test holds the clock. */
export const nextFrame = () => new Promise((resolve) => outside.requestAnimationFrame(resolve));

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

/** Waits for a change of the page. Unlike `expect.poll`, it leaves fake timers where they are. */
export async function waitUntil(isReached: () => unknown): Promise<void> {
  while (!isReached()) await nextFrame();
}

/** The same for a page that draws by the clock that the test holds: it goes on by a moment for each frame. */
export async function runUntil(isReached: () => unknown): Promise<void> {
  while (!isReached()) {
    vi.advanceTimersByTime(1);
    await nextFrame();
  }
}
