import { type Browser, chromium } from 'playwright';
import { ensureChromium } from './chromium.ts';
import { expo } from './expo.ts';
import { serveFolder } from './staticServer.ts';

const RUNS = 15;

const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

/** One cold visit: what is downloaded before the first screen is drawn, and when that happens. */
async function visit(browser: Browser, url: string) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(url);
  await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint').length > 0);
  const measured = await page.evaluate(() => {
    const drawnAt = performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? 0;
    const files = [
      ...performance.getEntriesByType('navigation'),
      ...performance.getEntriesByType('resource'),
    ] as PerformanceResourceTiming[];
    const bytes = files
      .filter((file) => file.startTime < drawnAt)
      .reduce((sum, file) => sum + file.encodedBodySize, 0);
    return { drawnAt, bytes };
  });
  await page.close();
  return measured;
}

async function benchStart() {
  await expo(['export', '--platform', 'web', '--output-dir', '.cache/bench/app']).ended;
  await expo(['export', '--platform', 'web', '--output-dir', '../../.cache/bench/empty'], {
    folder: 'scripts/emptyApp',
  }).ended;
  const app = await serveFolder('.cache/bench/app');
  const empty = await serveFolder('.cache/bench/empty');
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  const visits = {
    app: [] as Awaited<ReturnType<typeof visit>>[],
    empty: [] as Awaited<ReturnType<typeof visit>>[],
  };
  for (let run = 0; run < RUNS; run += 1) {
    visits.app.push(await visit(browser, app.url));
    visits.empty.push(await visit(browser, empty.url));
  }
  await browser.close();
  await Promise.all([app.stop(), empty.stop()]);

  const row = (label: string, unit: string, read: (one: { drawnAt: number; bytes: number }) => number) => {
    const [ours, theirs] = [median(visits.app.map(read)), median(visits.empty.map(read))];
    console.log(
      `${label}: ${ours.toFixed(0)} ${unit}, empty app ${theirs.toFixed(0)} ${unit}, ratio ${(ours / theirs).toFixed(2)}`,
    );
  };
  row('Navigation to first drawn screen', 'ms', (one) => one.drawnAt);
  row('First download', 'KB', (one) => one.bytes / 1024);
}

await benchStart();
