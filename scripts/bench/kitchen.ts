import type { BrowserContext } from 'playwright';
import { Hub } from '../../simulator/appliances/hub/hub';
import { findByEmail } from '../../simulator/identity/accounts';
import { email, openBuiltApp, signIn } from './builtApp';
import { countFrames, slowDown } from './frames';
import { measureScrolling } from './scrolling';
import { startAllCooks, startRoast } from './startAllCooks';

const OPENINGS = 7;

/** Opens the app again. Returns the time until a probe's card shows at least this temperature, in ms. */
async function open(context: BrowserContext, url: string, degrees: number): Promise<number> {
  const page = await context.newPage();
  await page.goto(url, { waitUntil: 'commit' });
  const shown = await page.waitForFunction((least) => {
    const texts = [...document.querySelectorAll('[id^=appliance-card-] [dir=auto]')];
    const isLive = texts.some(({ textContent }) => Number(textContent?.match(/^(\d+)°/)?.[1]) >= least);
    return isLive && performance.now();
  }, degrees);
  const time = await shown.jsonValue();
  await page.close();
  return Number(time);
}

/**
 * Measures the built app with 20 live cooks: how soon it shows current temperatures after a start, and how its page
 * scrolls.
 */
export async function measureKitchen() {
  const { simulator, url, context, stop } = await openBuiltApp();
  const { kitchen } = simulator.control;
  const sam = findByEmail(simulator.control, email)?.id ?? '';
  const hub = kitchen.all().find((one) => one instanceof Hub && one.owner.user_id === sam) as Hub;
  const probe = hub.probes[0] as Hub['probes'][number];
  startRoast(hub, probe.hardware.address);
  const page = await signIn(context, url);
  await page.getByText(/^\d+°/).first().waitFor();
  // Don't measure the first start, which also shows the maker's news.
  await page.waitForTimeout(5000);

  await page.close();

  const openings: number[] = [];
  for (let opening = 0; opening < OPENINGS; opening += 1) {
    const before = probe.internal;
    while (probe.internal < before + 5) kitchen.pass(30);
    openings.push(await open(context, url, Math.floor(before + 4)));
  }

  const cooks = 1 + startAllCooks(simulator.control, sam);
  // Count the frames of a blank page as well, which show how fast this machine is at the moment.
  const blank = await context.newPage();
  await slowDown(blank);
  const bare = await countFrames(blank);
  await blank.close();

  const full = await context.newPage();
  await full.goto(url);
  await full.waitForTimeout(8000);
  await slowDown(full);
  const scrolled = await measureScrolling(full);
  await stop();
  return { cooks, bare, ...scrolled, openings };
}
