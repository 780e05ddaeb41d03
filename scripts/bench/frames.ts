import { type Browser, chromium, type Page } from 'playwright';
import { ensureChromium } from '../chromium.ts';
import { buildApp } from '../expo.ts';
import { serveFolder } from '../staticServer.ts';

export const SECONDS = 15;
/** What a cheap phone takes for the work below, in ms: four times as long as this team's machines at their best. */
const PHONE_MS = 46;

export interface Frames {
  perSecond: number;
  /** The longest time between two frames, in ms. */
  longest: number;
}

export function countFrames(page: Page, seconds = SECONDS): Promise<Frames> {
  return page.evaluate(
    (duration) =>
      new Promise<Frames>((resolve) => {
        let [count, longest, start, last] = [0, 0, 0, 0];
        const step = (now: number) => {
          if (start === 0) start = now;
          else {
            count += 1;
            longest = Math.max(longest, now - last);
          }
          last = now;
          if (now - start < duration) return requestAnimationFrame(step);
          resolve({ perSecond: (count * 1000) / (now - start), longest });
        };
        requestAnimationFrame(step);
      }),
    1000 * seconds,
  );
}

async function openSlowed(browser: Browser, url: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(url);
  await slowDown(page);
  return page;
}

/** How long this machine takes at the moment for a piece of work as the app has it, in ms. */
const measureMachine = (page: Page) =>
  page.evaluate(() => {
    const times = Array.from({ length: 7 }, () => {
      const begin = performance.now();
      const counts = new Map<string, number>();
      const records = Array.from({ length: 20_000 }, (_, index) => {
        const key = `n${index % 997}`;
        counts.set(key, (counts.get(key) ?? 0) + index);
        return { [`k${index % 50}`]: index, order: (index * 7919) % 1009 };
      });
      records.sort((one, other) => (one.order ?? 0) - (other.order ?? 0));
      return performance.now() - begin;
    });
    return times.sort((one, other) => one - other)[3] ?? 0;
  });

/**
 * Gives the page a cheap phone's speed. A machine's own changes with what else runs on it and on its neighbours, up to
 * twofold within seconds: the answer looks at it anew, before anything that is short.
 */
export async function slowDown(page: Page): Promise<() => Promise<void>> {
  const session = await page.context().newCDPSession(page);
  const setRate = (rate: number) => session.send('Emulation.setCPUThrottlingRate', { rate });
  async function adjust() {
    await setRate(1);
    await setRate(Math.max(1, PHONE_MS / (await measureMachine(page))));
  }
  await adjust();
  return adjust;
}

/** Frames of the live graph of a ten-hour cook: while temperatures come, and while a finger moves over it, too. */
export async function measureFrames() {
  const outputFolder = '../../../.cache/bench/liveGraph';
  await buildApp({ platforms: ['web'], outputFolder, folder: 'scripts/bench/liveGraph' });
  const app = await serveFolder('.cache/bench/liveGraph');
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  // What this machine can do at the moment.
  const blank = await openSlowed(browser, 'about:blank');
  const bare = await countFrames(blank);
  await blank.close();

  const page = await openSlowed(browser, app.url);
  const graph = page.getByRole('slider');
  await graph.waitFor();
  await page.waitForTimeout(1000);
  const live = await countFrames(page);

  const { x, y, width, height } = (await graph.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  const middle = y + height / 2;
  await page.mouse.move(x + width / 2, middle);
  await page.mouse.down();
  await page.waitForTimeout(500);
  const counting = countFrames(page);
  const end = performance.now() + 1000 * SECONDS;
  while (performance.now() < end) {
    const way = Math.sin(performance.now() / 500);
    await page.mouse.move(x + width * (0.5 + 0.3 * way), middle);
  }
  const underFinger = await counting;
  await browser.close();
  await app.stop();
  return { bare, live, underFinger };
}
