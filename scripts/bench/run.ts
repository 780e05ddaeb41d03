import { spawnSync } from 'node:child_process';
import { type Browser, chromium } from 'playwright';
import { runnerImport } from 'vite';
import { appModuleSettingsInNode } from '../appModuleSettings.ts';
import { ensureChromium } from '../chromium.ts';
import { buildApp } from '../expo.ts';
import { serveFolder } from '../staticServer.ts';
import { type Frames, measureFrames } from './frames.ts';
import type { ScrollResult } from './scrolling.ts';

const RUNS = 15;
/** Number of foods and choices in a preset catalogue of realistic size. */
const PRESETS = 20_000;
/** Users find a page slow if it takes longer than this to open. */
const LONGEST_OPENING_MS = 250;
/**
 * A good mobile connection. Without this limit everything would arrive immediately, and the measurement couldn't show
 * what users wait for.
 */
const NETWORK = { offline: false, latency: 40, downloadThroughput: 1_250_000, uploadThroughput: 500_000 };

/** Limits for the compressed downloads: up to the splash screen, and up to the first usable screen. */
const SPLASH_LIMIT_KB = 112;
const FIRST_DOWNLOAD_LIMIT_KB = 600;

const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

interface Visit {
  /**
   * Time until the first screen is painted, in ms, and the size of the files requested before the page's code has run.
   */
  paintedAt: number;
  bytesAtFirst: number;
  /** Time until the first screen can be used, in ms, and the size of all files downloaded by then. */
  usableAt: number;
  bytesAtUsable: number;
}

/**
 * Opens the page in a browser that has nothing cached. The `usable` selector matches as soon as the first screen can be
 * used.
 */
async function visit(browser: Browser, url: string, usable: string): Promise<Visit> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const session = await page.context().newCDPSession(page);
  await session.send('Network.emulateNetworkConditions', NETWORK);
  await page.goto(url);
  // Measure in the page itself: it downloads more as soon as the screen is shown.
  const shown = await page.waitForFunction(
    (selector) => document.querySelector(selector) && performance.now(),
    usable,
  );
  await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint').length > 0);
  const measured = await page.evaluate(
    (usableAt) => {
      const paintedAt = performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? 0;
      const [page] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
      if (!page) throw new Error('The browser has no timing of the page');
      const files = [page, ...(performance.getEntriesByType('resource') as PerformanceResourceTiming[])];
      const sizeOf = (some: readonly PerformanceResourceTiming[]) =>
        some.reduce((sum, file) => sum + file.encodedBodySize, 0);
      return {
        paintedAt,
        bytesAtFirst: sizeOf(files.filter((file) => file.startTime < page.domInteractive)),
        usableAt,
        bytesAtUsable: sizeOf(files.filter((file) => file.responseEnd <= usableAt)),
      };
    },
    Number(await shown.jsonValue()),
  );
  await page.close();
  return measured;
}

async function benchStart() {
  await buildApp({ platforms: ['web'], outputFolder: '.cache/bench/app' });
  await buildApp({
    platforms: ['web'],
    outputFolder: '../../.cache/bench/empty',
    folder: 'scripts/emptyApp',
  });
  const app = await serveFolder('.cache/bench/app');
  const empty = await serveFolder('.cache/bench/empty');
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  const visits = { app: [] as Visit[], empty: [] as Visit[] };
  for (let run = 0; run < RUNS; run += 1) {
    visits.app.push(await visit(browser, app.url, 'button'));
    visits.empty.push(await visit(browser, empty.url, '[dir=auto]'));
  }
  await browser.close();
  await Promise.all([app.stop(), empty.stop()]);

  const row = (label: string, unit: string, read: (one: Visit) => number) => {
    const [ours, theirs] = [median(visits.app.map(read)), median(visits.empty.map(read))];
    const ratio = (ours / theirs).toFixed(2);
    console.log(
      `${label}: ${ours.toFixed(0)} ${unit}, empty app ${theirs.toFixed(0)} ${unit}, ratio ${ratio}`,
    );
  };
  row('Time until the first screen is painted', 'ms', (one) => one.paintedAt);
  const getFirstDownload = (one: Visit) => one.bytesAtFirst / 1024;
  row('First download', 'KB', getFirstDownload);
  console.log('The first screen is the splash screen, which stays for two seconds on a first start. Then:');
  row('Time until a screen can be used', 'ms', (one) => one.usableAt);
  const getDownload = (one: Visit) => one.bytesAtUsable / 1024;
  row('Download until then', 'KB', getDownload);
  for (const [name, read, limit] of [
    ['first download', getFirstDownload, SPLASH_LIMIT_KB],
    ['download up to the first screen that can be used', getDownload, FIRST_DOWNLOAD_LIMIT_KB],
  ] as const) {
    if (median(visits.app.map(read)) <= limit) continue;
    console.error(`The ${name} is more than ${limit} KB. Load code later that isn't needed yet.`);
    process.exitCode = 1;
  }
}

/**
 * Imports one of the app's modules into this process. Modules that need a phone are replaced by their browser versions.
 */
async function importAppModules<Module>(path: string): Promise<Module> {
  const define = { ...appModuleSettingsInNode.define, __DEV__: 'false' };
  const options = { configFile: false, ...appModuleSettingsInNode, mode: 'production', define } as const;
  return (await runnerImport<Module>(path, options)).module;
}

function runMeasurement(name: string) {
  const config = ['--config', 'scripts/bench/vitest.config.ts'];
  const vitest = ['node_modules/vitest/vitest.mjs', 'run', ...config, `${name}.measure.ts`];
  const env = { ...process.env, NODE_ENV: 'production' as const };
  const { status } = spawnSync(process.execPath, vitest, { stdio: 'inherit', env });
  if (status !== 0) throw new Error(`The measurement of ${name} failed`);
}

const printFrames = (label: string, { perSecond, longest }: Frames) =>
  console.log(`${label}: ${perSecond.toFixed(1)} frames per second, the longest ${longest.toFixed(0)} ms`);

function printScrolling(label: string, { shown, responsive }: ScrollResult): void {
  console.log(`${label}, while scrolling: ${shown.toFixed(1)} frames per second shown`);
  printFrames('… in which its code could run', responsive);
}

async function benchGraph() {
  const { bare, live, whileTouched: underFinger } = await measureFrames();
  printFrames("Empty page at a cheap phone's speed", bare);
  printFrames('Live graph of ten hours', live);
  printFrames('… with a finger moving over it', underFinger);
}

async function benchKitchen() {
  const { measureKitchen } = await importAppModules<typeof import('./kitchen.ts')>(
    './scripts/bench/kitchen.ts',
  );
  const { cooks, bare, openings, ...scrolled } = await measureKitchen();
  printFrames("Empty page at a cheap phone's speed", bare);
  printScrolling(`The page of ${cooks} live cooks`, scrolled);
  const times = `${median(openings).toFixed(0)} ms, the longest ${Math.max(...openings).toFixed(0)} ms`;
  console.log(`Time from opening the app during a cook to the current temperature: ${times}`);
}

async function benchFeed() {
  const { measureFeed } = await importAppModules<typeof import('./feed.ts')>('./scripts/bench/feed.ts');
  const { components, bare, shifts, ...scrolled } = await measureFeed();
  printFrames("Empty page at a cheap phone's speed", bare);
  printScrolling(`The home feed of ${components} components`, scrolled);
  console.log(`Layout shifts while scrolling, in screens: ${shifts.toFixed(3)}`);
}

async function benchPresets() {
  runMeasurement('presets');
  const { measurePresetsPage } = await importAppModules<typeof import('./presetsPage.ts')>(
    './scripts/bench/presetsPage.ts',
  );
  const { downloaded, opened } = await measurePresetsPage(PRESETS);
  const times = `${median(opened).toFixed(0)} ms, the longest ${Math.max(...opened).toFixed(0)} ms`;
  console.log(
    `Time from the press to the foods in the built app: ${times}; with their download ${downloaded.toFixed(0)} ms`,
  );
}

async function benchOpenings() {
  const { measureOpenings } = await importAppModules<typeof import('./openings.ts')>(
    './scripts/bench/openings.ts',
  );
  console.log(`Time from the press to the page on a cheap phone (limit: ${LONGEST_OPENING_MS} ms):`);
  for (const { page, times } of await measureOpenings()) {
    const time = median(times);
    console.log(`… ${page}: ${time.toFixed(0)} ms${time > LONGEST_OPENING_MS ? ', too long' : ''}`);
  }
}

async function benchUpkeep() {
  const { measureUpkeep } = await importAppModules<typeof import('./upkeep.ts')>('./scripts/bench/upkeep.ts');
  const { measurePhone } = await importAppModules<typeof import('./phone.ts')>('./scripts/bench/phone.ts');
  const { pastCooks, idle, cooking } = await measureUpkeep();
  console.log(`While nothing cooks, the app wakes up ${idle.wakes.toFixed(0)} times a minute`);
  console.log(`… on a phone, after opening each tab: ${await measurePhone()} times`);
  const written = `${(cooking.written / 1024).toFixed(0)} KB a minute`;
  console.log(
    `Written to the storage of a phone with ${pastCooks} past cooks while one roast cooks: ${written}`,
  );
}

const benches = {
  appliances: () => runMeasurement('appliances'),
  cooks: () => runMeasurement('liveCooks'),
  presets: benchPresets,
  start: benchStart,
  graph: benchGraph,
  kitchen: benchKitchen,
  feed: benchFeed,
  openings: benchOpenings,
  upkeep: benchUpkeep,
};
const chosen = process.argv.slice(2);
for (const [name, bench] of Object.entries(benches)) {
  if (chosen.length === 0 || chosen.includes(name)) await bench();
}
