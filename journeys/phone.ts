import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright';
import { afterAll, inject } from 'vitest';
import { ensureChromium } from '../scripts/chromium.ts';

let browser: Promise<Browser> | undefined;

afterAll(async () => {
  await (await browser)?.close();
  browser = undefined;
});

/** Opens the app as on a new phone: nothing stored, its language and colour scheme as given. */
export async function openPhone(options: BrowserContextOptions = {}): Promise<Page> {
  browser ??= chromium.launch({ executablePath: ensureChromium() });
  const context = await (await browser).newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'en-US',
    ...options,
  });
  const page = await context.newPage();
  await page.goto(inject('appUrl'));
  return page;
}

/** Changes the world around every open phone: its language, network, permissions, messages … */
export async function changePhoneWorld(type: string, data: Record<string, unknown>): Promise<void> {
  const answer = await fetch(`${inject('simulatorUrl')}/control/phone`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ type, data }),
  });
  if (!answer.ok) throw new Error(await answer.text());
}
