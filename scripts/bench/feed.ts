import type { BrowserContext, CDPSession, Page } from 'playwright';
import { openBuiltApp, signIn } from './builtApp';
import { countFrames, SECONDS, slowDown } from './frames';
import { followShownFrames } from './shownFrames';

const COMPONENTS = 60;
const VISITS = 3;
const MOVES = 12;
const FRAME_MS = 12;
/** The list swings on meanwhile. */
const PAUSE_MS = 500;
/** Pictures come later than what stands below them. */
const PICTURE_MS = 400;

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

/**
 * Somebody goes through the feed, down first and then up again, but not to its top: there a flick is a pull, which puts
 * the feed together anew.
 */
async function scroll(session: CDPSession, page: Page): Promise<void> {
  const begin = performance.now();
  const half = 500 * SECONDS;
  while (performance.now() < begin + 2 * half) {
    const isDown = performance.now() < begin + half || (await isNearTop(page));
    await flick(session, page, isDown ? [650, 150] : [150, 650]);
  }
}

/** How much has moved by itself, as a share of the screen. */
const followShifts = (page: Page) =>
  page.evaluate(() => {
    const sum = { value: 0 };
    Object.assign(window, { shifts: sum });
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) sum.value += (entry as unknown as { value: number }).value;
    }).observe({ type: 'layout-shift' });
  });

const readShifts = (page: Page) =>
  page.evaluate(() => (window as unknown as { shifts: { value: number } }).shifts.value);

/**
 * Somebody opens the Home tab of the built app and goes through a long feed with its films and pictures. The page is a
 * new one that only runs functions: after a look for an element the test tool listens to all touches in it, and each
 * then waits for the page's code, as no person's does.
 */
async function visitFeed(phone: BrowserContext, url: string) {
  const start = await signIn(phone, url);
  await start.getByRole('tab', { name: 'Home' }).waitFor();
  await start.close();
  const page = await phone.newPage();
  await page.goto(url);
  // What is often opened next has loaded by then.
  await page.waitForTimeout(8000);
  await slowDown(page);
  await followShifts(page);
  // Home is the first.
  await page.evaluate(() => document.querySelector<HTMLElement>('[role=tab]')?.click());
  await page.waitForTimeout(4000);

  const session = await page.context().newCDPSession(page);
  await findList(page);
  const endFollowing = await followShownFrames(session);
  await scroll(session, page);
  const shown = await endFollowing();
  const counting = countFrames(page);
  await scroll(session, page);
  return { shown, answered: await counting, shifts: await readShifts(page) };
}

/** The middle one of several visits, as they differ by more than what a change of the app brings. */
export async function measureFeed() {
  const { simulator, url, context, unpackPhone, stop } = await openBuiltApp();
  simulator.control.feedComponents = COMPONENTS;
  simulator.control.switches.add({ path: '/media', delayMs: PICTURE_MS });

  // What this machine can do at the moment.
  const blank = await context.newPage();
  await slowDown(blank);
  const bare = await countFrames(blank);
  await context.close();

  const visits: Awaited<ReturnType<typeof visitFeed>>[] = [];
  for (let visit = 0; visit < VISITS; visit += 1) {
    const phone = await unpackPhone();
    visits.push(await visitFeed(phone, url));
    await phone.close();
  }
  await stop();
  const bySpeed = visits.toSorted((one, other) => one.answered.perSecond - other.answered.perSecond);
  const middle = bySpeed[Math.floor(VISITS / 2)] as (typeof visits)[number];
  return { components: COMPONENTS, bare, ...middle };
}
