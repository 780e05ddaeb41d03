import type { BrowserContext, Page } from 'playwright';
import { openBuiltApp, signIn } from './builtApp';
import { countFrames, slowDown } from './frames';
import { measureScrolling } from './scrolling';

const COMPONENTS = 60;
const VISITS = 3;
/** Pictures come later than what stands below them. */
const PICTURE_MS = 400;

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
 * Somebody opens the Home tab of the built app and goes through a long feed with its films and pictures.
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
  return { ...(await measureScrolling(page)), shifts: await readShifts(page) };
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
