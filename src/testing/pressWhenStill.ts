import { expect } from 'vitest';
import type { Locator } from 'vitest/browser';
import { awaitStableValue } from './waitUntil';

/**
 * Waits until a button stops moving, then presses it. On a busy machine a rising drawer seems to pause, and a press
 * with the mouse would miss.
 */
export async function pressWhenStill(button: Locator): Promise<void> {
  await expect.element(button).toBeVisible();
  await awaitStableValue(() => button.element().getBoundingClientRect().top);
  (button.element() as HTMLElement).click();
}
