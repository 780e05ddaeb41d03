import { expect } from 'vitest';
import type { Locator } from 'vitest/browser';
import { settle } from './waitUntil';

/** On a busy machine a drawer seems to stand still while it rises, and a press by the mouse misses what is in it. */
export async function pressAtRest(button: Locator): Promise<void> {
  await expect.element(button).toBeVisible();
  await settle(() => button.element().getBoundingClientRect().top);
  (button.element() as HTMLElement).click();
}
