import { onTestFinished, vi } from 'vitest';
import type { Locator } from 'vitest/browser';
import { arrival } from '@/ui/design/controls/drawer/arrival';
import { DOUBLE_PRESS_MS } from '@/ui/design/controls/useIsNew';
import { pressGuard } from '@/ui/design/legacy/pressGuard';
import { holdTimers } from './holdTimers';

const { leastIntervalMs } = pressGuard;
const forPeople = { ...arrival };
const atOnce = { asked: 0, unasked: 0 };

/** Tests press a button again, or one in a new dialog, sooner than people do, the sooner the faster the machine. */
pressGuard.leastIntervalMs = 0;
Object.assign(arrival, atOnce);

/**
 * For tests of double presses: buttons take a press that follows within a second for a part of one, and dialogs take none
 * in their first moments, as they do for people.
 */
export function mindDoublePresses(): void {
  pressGuard.leastIntervalMs = leastIntervalMs;
  Object.assign(arrival, forPeople);
  onTestFinished(() => {
    pressGuard.leastIntervalMs = 0;
    Object.assign(arrival, atOnce);
  });
}

/**
 * A double press, during which the app's time stands still. On a busy machine the second half comes so late that it would count
 * as a press of its own.
 */
export async function pressTwice(button: Locator): Promise<void> {
  // What lies over the button may be waiting for that time.
  await button.click({ trial: true });
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  const goOn = holdTimers(DOUBLE_PRESS_MS);
  const times = { ...arrival };
  Object.assign(arrival, forPeople);
  try {
    await button.dblClick();
  } finally {
    Object.assign(arrival, times);
    clock.mockRestore();
    goOn();
  }
}
