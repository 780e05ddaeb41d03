/** The animation library replaces this page's own frames by timers, which tests move. */
const outside = window.top ?? window;

/** Real time in which the page can draw, also while a test holds the clock. */
export const nextFrame = () => new Promise((resolve) => outside.requestAnimationFrame(resolve));

/** Waits for a change of the page. Unlike `expect.poll`, it leaves fake timers where they are. */
export async function waitUntil(isReached: () => unknown): Promise<void> {
  while (!isReached()) await nextFrame();
}
