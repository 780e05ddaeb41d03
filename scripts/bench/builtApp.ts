import { type BrowserContext, chromium, type Page } from 'playwright';
import { startSimulator } from '../../simulator/server';
import { ensureChromium } from '../chromium';
import { buildApp } from '../expo';
import { serveFolder } from '../staticServer';

/** The simulator's sample user, who has appliances. */
export const email = 'sam@example.com';

/** Opens the release build of the app in a browser, with its own simulated cloud. */
export async function openBuiltApp() {
  const simulator = await startSimulator({ port: 0, database: ':memory:', hasSampleUser: true });
  const outputFolder = '.cache/bench/kitchen';
  await buildApp({ platforms: ['web'], outputFolder, env: { EXPO_PUBLIC_SIMULATOR_URL: simulator.url } });
  const app = await serveFolder(outputFolder);
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  /** Opens a browser context in which the app has never been used. */
  const openNewPhone = () => browser.newContext({ viewport: { width: 390, height: 844 } });
  async function stop() {
    await browser.close();
    await app.stop();
    await simulator.stop();
  }
  return { simulator, url: app.url, context: await openNewPhone(), openNewPhone, stop };
}

/** Logs in. Returns the page, on which the appliances are about to appear. */
export async function signIn(context: BrowserContext, url: string): Promise<Page> {
  const page = await context.newPage();
  await page.goto(url);
  await page.getByRole('link', { name: 'Log in' }).click();
  await page.getByRole('textbox', { name: 'Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill('letscook');
  await page.keyboard.press('Enter');
  return page;
}
