import type { BrowserCommand } from 'vitest/node';

/**
 * Waits until Playwright knows the iframe in which a file is tested. On a busy machine this may happen after the test's
 * first press, and Vitest gives up after a second.
 */
export const awaitFrame: BrowserCommand<[]> = async ({ page }) => {
  while (!page.frame('vitest-iframe')) await page.waitForEvent('framenavigated');
};
