import type { Page } from 'playwright';
import { openBuiltApp, signIn } from './builtApp';

const STARTS = 9;
/** Time until the app is idle and has preloaded what is often opened next. */
const REST_MS = 4000;

/** Presses a thermometer's Presets button. Returns how long the foods take to appear, in ms. */
const openPresets = (page: Page) =>
  page.evaluate(async () => {
    const getShown = () =>
      [...document.querySelectorAll<HTMLElement>('button, [role=button]')].filter((button) =>
        button.checkVisibility(),
      );
    const button = getShown().find(({ textContent }) => textContent === 'Presets');
    const start = performance.now();
    button?.click();
    while (!getShown().some(({ textContent }) => textContent?.startsWith('Poultry'))) {
      await new Promise(requestAnimationFrame);
    }
    return performance.now() - start;
  });

/**
 * Measures how long the presets take to open in the built app: while they are downloaded, and after each later start.
 */
export async function measurePresetsPage(nodes: number) {
  const { simulator, url, context, stop } = await openBuiltApp();
  simulator.control.presetNodes = nodes;
  async function visit(page: Page) {
    await page.getByRole('button', { name: 'Presets' }).first().waitFor();
    await page.waitForTimeout(REST_MS);
    const time = await openPresets(page);
    // Wait until the app has stored the presets, which it does in the background.
    await page.waitForTimeout(REST_MS);
    await page.close();
    return time;
  }
  const downloaded = await visit(await signIn(context, url));
  const opened: number[] = [];
  for (let start = 0; start < STARTS; start += 1) {
    const page = await context.newPage();
    await page.goto(url);
    opened.push(await visit(page));
  }
  await stop();
  return { downloaded, opened };
}
