import type { BrowserCommand } from 'vitest/node';

/**
 * Waits until the browser's driver knows the frame in which a file is tested. On a busy machine it may hear of that later than the
 * frame's first press, and the test runner gives up after a second.
 */
export const awaitFrame: BrowserCommand<[]> = async ({ page }) => {
  while (!page.frame('vitest-iframe')) await page.waitForEvent('framenavigated');
};
