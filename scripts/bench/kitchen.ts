import type { BrowserContext } from 'playwright';
import { Hub } from '../../simulator/appliances/hub/hub';
import { findByEmail } from '../../simulator/identity/accounts';
import { email, openBuiltApp, signIn } from './builtApp';
import { cookEverywhere, cookRoast } from './cookEverywhere';
import { countFrames, slowDown } from './frames';
import { measureScrolling } from './scrolling';

const OPENINGS = 7;

/** Opens the app anew, and says when (ms) a probe's card shows a temperature of at least so many degrees. */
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

/** The built app with 20 live cooks: when it shows what is true after it was away, and how its page scrolls. */
export async function measureKitchen() {
  const { simulator, url, context, stop } = await openBuiltApp();
  const { kitchen } = simulator.control;
  const sam = findByEmail(simulator.control, email)?.id ?? '';
  const hub = kitchen.all().find((one) => one instanceof Hub && one.owner.user_id === sam) as Hub;
  const probe = hub.probes[0] as Hub['probes'][number];
  cookRoast(hub, probe.make.address);
  const page = await signIn(context, url);
  await page.getByText(/^\d+°/).first().waitFor();
  // The first start also shows the news of the house.
  await page.waitForTimeout(5000);

  await page.close();

  const openings: number[] = [];
  for (let opening = 0; opening < OPENINGS; opening += 1) {
    const before = probe.internal;
    while (probe.internal < before + 5) kitchen.pass(30);
    openings.push(await open(context, url, Math.floor(before + 4)));
  }

  const cooks = 1 + cookEverywhere(simulator.control, sam);
  // What this machine can do at the moment.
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
