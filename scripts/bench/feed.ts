import type { BrowserContext, CDPSession, Page } from 'playwright';
import { openBuiltApp, signIn } from './builtApp';
import { countFrames, type Frames, SECONDS, slowDown } from './frames';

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

/** What the thumb moves. To look for it between the flicks would hold up the page that is measured. */
const findList = (page: Page) =>
  page.evaluateHandle(() => {
    let view = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    while (view && getComputedStyle(view).overflowY !== 'auto') view = view.parentElement;
    if (!view) throw new Error('Nothing scrolls here');
    return view;
  });

/**
 * Frames while somebody goes through the feed, down first and then up again, but not to its top: there a flick is a pull,
 * which puts the feed together anew.
 */
async function scroll(page: Page): Promise<Frames> {
  const session = await page.context().newCDPSession(page);
  const list = await findList(page);
  const isNearTop = () => list.evaluate(({ scrollTop }) => scrollTop < innerHeight);
  const counting = countFrames(page);
  const begin = performance.now();
  const half = 500 * SECONDS;
  while (performance.now() < begin + 2 * half) {
    const isDown = performance.now() < begin + half || (await isNearTop());
    await flick(session, page, isDown ? [650, 150] : [150, 650]);
  }
  return counting;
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

/** Somebody new opens the Home tab of the built app and goes through a long feed with its films and pictures. */
async function visitFeed(phone: BrowserContext, url: string) {
  const page = await signIn(phone, url);
  const home = page.getByRole('tab', { name: 'Home' });
  await home.waitFor();
  // What is often opened next has loaded by then.
  await page.waitForTimeout(5000);
  await slowDown(page);
  await home.click();
  await page.getByRole('heading', { name: /Sam/ }).waitFor();
  await followShifts(page);
  await page.waitForTimeout(3000);
  const scrolled = await scroll(page);
  return { scrolled, shifts: await readShifts(page) };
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
  const bySpeed = visits.toSorted((one, other) => one.scrolled.perSecond - other.scrolled.perSecond);
  const middle = bySpeed[Math.floor(VISITS / 2)] as (typeof visits)[number];
  return { components: COMPONENTS, bare, ...middle };
}
