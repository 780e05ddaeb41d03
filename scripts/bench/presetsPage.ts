import type { Page } from 'playwright';
import { openBuiltApp, signIn } from './builtApp';

const STARTS = 9;
/** The app comes to rest, and loads what is often opened next. */
const REST_MS = 4000;

/** Presses the button of a thermometer's presets, and gives how long (ms) it takes until the foods are there. */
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

/** How long the presets take to open in the built app: when they are downloaded, and after each start that follows. */
export async function measurePresetsPage(nodes: number) {
  const { simulator, url, context, stop } = await openBuiltApp();
  simulator.control.presetNodes = nodes;
  async function visit(page: Page) {
    await page.getByRole('button', { name: 'Presets' }).first().waitFor();
    await page.waitForTimeout(REST_MS);
    const time = await openPresets(page);
    // The presets are kept behind what people see.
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
