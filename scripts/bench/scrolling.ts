import type { CDPSession, Page } from 'playwright';
import { countFrames, type Frames, MEASUREMENT_SECONDS } from './frames';
import { countShownFrames } from './shownFrames';

const MOVES = 12;
const FRAME_MS = 12;
/** Pause between two flicks, in which the list keeps moving. */
const PAUSE_MS = 500;

/** Flicks the list by most of a screen, then lifts the thumb. */
async function flick(session: CDPSession, page: Page, [from, to]: [number, number]): Promise<void> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...heights: number[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: heights.map((y) => ({ x: 195, y })) });
  await touch('touchStart', from);
  for (let step = 1; step <= MOVES; step += 1) {
    await touch('touchMove', from + ((to - from) * step) / MOVES);
    await page.waitForTimeout(FRAME_MS);
  }
  await touch('touchEnd');
  await page.waitForTimeout(PAUSE_MS);
}

/** Stores the scrolled element in the page. Looking for it between the flicks would slow down what is measured. */
const storeScrolledElement = (page: Page) =>
  page.evaluate(() => {
    let view = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    while (view && getComputedStyle(view).overflowY !== 'auto') view = view.parentElement;
    if (!view) throw new Error('Nothing scrolls here');
    Object.assign(window, { list: view });
  });

const isNearTop = (page: Page) =>
  page.evaluate(() => (window as unknown as { list: Element }).list.scrollTop < innerHeight);

/** Scrolls down, then up again, but not to the top: a flick there would refresh the page. */
async function scroll(session: CDPSession, page: Page): Promise<void> {
  const begin = performance.now();
  const half = 500 * MEASUREMENT_SECONDS;
  while (performance.now() < begin + 2 * half) {
    const isDown = performance.now() < begin + half || (await isNearTop(page));
    await flick(session, page, isDown ? [650, 150] : [150, 650]);
  }
}

export interface ScrollResult {
  /** Frames per second that the user sees. */
  shown: number;
  /** Frames in which the page's code could run, for example to play a video or respond to a press. */
  responsive: Frames;
}

/**
 * Scrolls through a long page by touch. Before calling this, don't look for elements with Playwright's locators, but
 * run functions in the page. Otherwise Playwright listens to all touches, and each touch waits for the page's code,
 * unlike a real user's.
 */
export async function measureScrolling(page: Page): Promise<ScrollResult> {
  const session = await page.context().newCDPSession(page);
  await storeScrolledElement(page);
  const endFollowing = await countShownFrames(session);
  await scroll(session, page);
  const shown = await endFollowing();
  const counting = countFrames(page);
  await scroll(session, page);
  return { shown, responsive: await counting };
}
