import { onTestFinished, vi } from 'vitest';
import type { Locator } from 'vitest/browser';
import { DOUBLE_PRESS_MS } from '@/ui/design/controls/useIsNew';
import { pressGuard } from '@/ui/design/legacy/pressGuard';
import { holdTimers } from './holdTimers';

const { leastIntervalMs } = pressGuard;

/** Tests press a button again sooner than people do, the sooner the faster the machine. */
pressGuard.leastIntervalMs = 0;

/** For tests of double presses: buttons take a press that follows within a second for a part of one, as they do for people. */
export function mindDoublePresses(): void {
  pressGuard.leastIntervalMs = leastIntervalMs;
  onTestFinished(() => {
    pressGuard.leastIntervalMs = 0;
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
  try {
    await button.dblClick();
  } finally {
    clock.mockRestore();
    goOn();
  }
}
