import type { BrowserContext, Page } from 'playwright';
import { openBuiltApp, signIn } from './builtApp';
import { countFrames, slowDown } from './frames';
import { measureScrolling } from './scrolling';

const COMPONENTS = 60;
const VISITS = 3;
/** Delay of each picture's download, in ms. Pictures then appear after the content below them. */
const PICTURE_MS = 400;

/**
 * Makes the page add up its layout shifts: how far content moves without being scrolled, as a fraction of the screen.
 */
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

/** Opens the Home tab of the built app and scrolls through a long feed with videos and pictures. */
async function visitFeed(phone: BrowserContext, url: string) {
  const start = await signIn(phone, url);
  await start.getByRole('tab', { name: 'Home' }).waitFor();
  await start.close();
  const page = await phone.newPage();
  await page.goto(url);
  // Wait until the app has preloaded the pages that are often opened next.
  await page.waitForTimeout(8000);
  await slowDown(page);
  await followShifts(page);
  // Open the Home tab, which is the first.
  await page.evaluate(() => document.querySelector<HTMLElement>('[role=tab]')?.click());
  await page.waitForTimeout(4000);
  return { ...(await measureScrolling(page)), shifts: await readShifts(page) };
}

/**
 * Measures several visits to the feed and returns the median. Single visits differ too much to show the effect of a
 * change in the app.
 */
export async function measureFeed() {
  const { simulator, url, context, openNewPhone, stop } = await openBuiltApp();
  simulator.control.feedComponents = COMPONENTS;
  simulator.control.switches.add({ path: '/media', delayMs: PICTURE_MS });

  // Count the frames of a blank page as well, which show how fast this machine is at the moment.
  const blank = await context.newPage();
  await slowDown(blank);
  const bare = await countFrames(blank);
  await context.close();

  const visits: Awaited<ReturnType<typeof visitFeed>>[] = [];
  for (let visit = 0; visit < VISITS; visit += 1) {
    const phone = await openNewPhone();
    visits.push(await visitFeed(phone, url));
    await phone.close();
  }
  await stop();
  const bySpeed = visits.toSorted((one, other) => one.responsive.perSecond - other.responsive.perSecond);
  const middle = bySpeed[Math.floor(VISITS / 2)] as (typeof visits)[number];
  return { components: COMPONENTS, bare, ...middle };
}
