import type { CDPSession, Page } from 'playwright';
import { countFrames, type Frames, SECONDS } from './frames';
import { followShownFrames } from './shownFrames';

const MOVES = 12;
const FRAME_MS = 12;
/** The list swings on meanwhile. */
const PAUSE_MS = 500;

/** A thumb flicks the list on by most of a screen, and lifts. */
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

/** What the thumb moves, kept in the page: to look for it between the flicks would hold up what is measured. */
const findList = (page: Page) =>
  page.evaluate(() => {
    let view = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    while (view && getComputedStyle(view).overflowY !== 'auto') view = view.parentElement;
    if (!view) throw new Error('Nothing scrolls here');
    Object.assign(window, { list: view });
  });

const isNearTop = (page: Page) =>
  page.evaluate(() => (window as unknown as { list: Element }).list.scrollTop < innerHeight);

/** Down first and then up again, but not to the top: there a flick is a pull, which puts the page together anew. */
async function scroll(session: CDPSession, page: Page): Promise<void> {
  const begin = performance.now();
  const half = 500 * SECONDS;
  while (performance.now() < begin + 2 * half) {
    const isDown = performance.now() < begin + half || (await isNearTop(page));
    await flick(session, page, isDown ? [650, 150] : [150, 650]);
  }
}

export interface Scrolled {
  /** Frames a second that people see. */
  shown: number;
  /** Those in which the page's code could do something, as play a film or answer a press. */
  answered: Frames;
}

/**
 * Somebody goes through a long page by touch. Only functions may have run in it before: after a look for an element the
 * test tool listens to all touches, and each then waits for the page's code, as no person's does.
 */
export async function measureScrolling(page: Page): Promise<Scrolled> {
  const session = await page.context().newCDPSession(page);
  await findList(page);
  const endFollowing = await followShownFrames(session);
  await scroll(session, page);
  const shown = await endFollowing();
  const counting = countFrames(page);
  await scroll(session, page);
  return { shown, answered: await counting };
}
