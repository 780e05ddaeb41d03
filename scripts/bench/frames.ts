import { type Browser, chromium, type Page } from 'playwright';
import { ensureChromium } from '../chromium.ts';
import { buildApp } from '../expo.ts';
import { serveFolder } from '../staticServer.ts';

export const MEASUREMENT_SECONDS = 15;
/**
 * Time that the work in `measureTypicalWork` takes on a cheap phone, in ms. That is four times as long as on the
 * developers' machines when they are idle.
 */
const PHONE_MS = 46;

export interface Frames {
  perSecond: number;
  /** The longest time between two frames, in ms. */
  longest: number;
}

export function countFrames(page: Page, seconds = MEASUREMENT_SECONDS): Promise<Frames> {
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

/** How long a typical piece of the app's work takes on this machine at the moment, in ms. */
const measureTypicalWork = (page: Page) =>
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
 * Slows the page down to the speed of a cheap phone. Returns a function that adjusts the speed again: call it before
 * each short measurement, because a busy machine's own speed can double or halve within seconds.
 */
export async function slowDown(page: Page): Promise<() => Promise<void>> {
  const session = await page.context().newCDPSession(page);
  const setRate = (rate: number) => session.send('Emulation.setCPUThrottlingRate', { rate });
  async function adjust() {
    await setRate(1);
    // Measure in another page. The work leaves garbage behind, which the browser would collect during the next press.
    const other = await page.context().browser()?.newPage();
    if (!other) throw new Error('The page has no browser');
    const duration = await measureTypicalWork(other);
    await other.close();
    await setRate(Math.max(1, PHONE_MS / duration));
  }
  await adjust();
  return adjust;
}

/**
 * Counts frames of a ten-hour cook's live graph: while temperatures arrive, and while a finger also moves over the
 * graph.
 */
export async function measureFrames() {
  const outputFolder = '../../../.cache/bench/liveGraph';
  await buildApp({ platforms: ['web'], outputFolder, folder: 'scripts/bench/liveGraph' });
  const app = await serveFolder('.cache/bench/liveGraph');
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  // Count the frames of a blank page as well, which show how fast this machine is at the moment.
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
  const end = performance.now() + 1000 * MEASUREMENT_SECONDS;
  while (performance.now() < end) {
    const offset = Math.sin(performance.now() / 500);
    await page.mouse.move(x + width * (0.5 + 0.3 * offset), middle);
  }
  const whileTouched = await counting;
  await browser.close();
  await app.stop();
  return { bare, live, whileTouched };
}
