import type { BrowserContext, Page } from 'playwright';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { Hub } from '../../simulator/appliances/hub/hub';
import { findByEmail } from '../../simulator/identity/accounts';
import { email, openBuiltApp, signIn } from './builtApp';
import { slowDown } from './frames';
import { startRoast } from './startAllCooks';

const VISITS = 7;
/** Time until the app is idle and has preloaded what is often opened next. */
const REST_MS = 6000;
const LONGEST_MS = 30_000;

interface Opening {
  page: string;
  /** Name of the button to press. */
  press: RegExp;
  /** A text that only the opened page shows, and not its placeholder. */
  shows: string;
  /** Whether the opened page stays open, because the next button to press is on it. Otherwise the test goes back. */
  staysOpen?: boolean;
}

const openings: readonly Opening[] = [
  { page: 'Presets', press: /^Presets$/, shows: 'Poultry' },
  { page: 'Live cook', press: /, Probe 1$/, shows: 'Cooking Overview' },
  { page: 'Cooker', press: /^Big Pot/, shows: 'Change Appliance Name' },
  { page: 'Recipes', press: /^Recipes$/, shows: 'Torvel ', staysOpen: true },
  { page: 'All recipes of a section', press: /^See all: New Recipes$/, shows: 'Torvel ' },
  { page: 'Recipe', press: /^Torvel (?!Kitchen)/, shows: 'INGREDIENTS', staysOpen: true },
  { page: 'Comments', press: /^Add a comment$/, shows: 'Popular' },
];

/** Scrolls the button into the middle of the screen and returns where to press it. */
const findPressPoint = (page: Page, name: RegExp) =>
  page.evaluate(
    async ([pressed, patience]) => {
      const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
      const find = () =>
        [...document.querySelectorAll('button, [role=button], [role=tab]')].find(
          (button) =>
            pressed.test(button.ariaLabel ?? button.textContent ?? '') &&
            button.checkVisibility() &&
            !button.closest('[inert]'),
        );
      const end = performance.now() + patience;
      while (!find() && performance.now() < end) await wait(100);
      find()?.scrollIntoView({ block: 'center', inline: 'center' });
      await wait(1000);
      const place = find()?.getBoundingClientRect();
      if (!place) throw new Error(`There is no ${pressed} to press`);
      return { x: place.x + Math.min(place.width / 2, 60), y: place.y + place.height / 2 };
    },
    [name, LONGEST_MS] as const,
  );

/**
 * Prepares the page for timing the next press. The page's `opened` resolves to the time from the press until the text
 * is painted, in ms.
 */
const followPress = (page: Page, text: string) =>
  page.evaluate(
    ([shown, patience]) => {
      const opened = new Promise<number>((resolve, reject) => {
        let pressedAt = Number.POSITIVE_INFINITY;
        const recordPress = ({ timeStamp }: Event) => {
          pressedAt = timeStamp;
        };
        addEventListener('pointerup', recordPress, { capture: true, once: true });
        const watcher = new MutationObserver((changes) => {
          const added = changes.flatMap(({ addedNodes }) => [...addedNodes]);
          if (performance.now() < pressedAt || !added.some((node) => node.textContent?.includes(shown)))
            return;
          watcher.disconnect();
          // Resolve once the frame has been painted: a message that is posted in `requestAnimationFrame` arrives after
          // the painting.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve(performance.now() - pressedAt);
          requestAnimationFrame(() => port2.postMessage(undefined));
        });
        watcher.observe(document.body, { childList: true, subtree: true });
        setTimeout(() => reject(new Error(`"${shown}" didn't appear`)), patience);
      });
      Object.assign(window, { opened });
    },
    [text, LONGEST_MS] as const,
  );

async function open(
  page: Page,
  { press, shows }: Opening,
  adjustSpeed?: () => Promise<void>,
): Promise<number> {
  const { x, y } = await findPressPoint(page, press);
  await adjustSpeed?.();
  await followPress(page, shows);
  await page.mouse.click(x, y);
  return page.evaluate(() => (window as unknown as { opened: Promise<number> }).opened);
}

/** Stores that the user has read all hints, and opens the presets and all recipes once. */
async function prepare(context: BrowserContext, url: string): Promise<void> {
  await context.addInitScript(
    (ids) =>
      localStorage.setItem(
        'torvel/persist:Tooltip',
        JSON.stringify({ shownTooltipIds: JSON.stringify(ids) }),
      ),
    Object.values(TooltipIdEnum),
  );
  const page = await signIn(context, url);
  await open(page, openings[0] as Opening);
  await page.waitForTimeout(REST_MS);
  await page.goBack();
  await page.getByRole('tab', { name: 'Recipes' }).click();
  await page.getByRole('radio', { name: 'All Recipes' }).click();
  await page.waitForTimeout(REST_MS);
  await page.close();
}

/** Measures how long the most used pages take to open on a slow phone. Each visit starts the built app again. */
export async function measureOpenings(): Promise<{ page: string; times: number[] }[]> {
  const { simulator, url, context, stop } = await openBuiltApp();
  const sam = findByEmail(simulator.control, email)?.id;
  const hub = simulator.control.kitchen
    .all()
    .find((one) => one instanceof Hub && one.owner.user_id === sam) as Hub;
  startRoast(hub, (hub.probes[0] as Hub['probes'][number]).hardware.address);
  await prepare(context, url);

  const measured = openings.map(({ page }) => ({ page, times: [] as number[] }));
  for (let visit = 0; visit < VISITS; visit += 1) {
    const page = await context.newPage();
    await page.goto(url);
    await page.waitForTimeout(REST_MS);
    const adjustSpeed = await slowDown(page);
    for (const [index, opening] of openings.entries()) {
      measured[index]?.times.push(await open(page, opening, adjustSpeed));
      await page.waitForTimeout(REST_MS / 2);
      if (!opening.staysOpen) await page.goBack();
    }
    await page.close();
  }
  await stop();
  return measured;
}
