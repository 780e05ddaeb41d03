import { onTestFinished, vi } from 'vitest';
import type { Locator } from 'vitest/browser';
import { deeds } from '@/ui/design/controls/deeds';
import { arrival } from '@/ui/design/controls/drawer/arrival';
import { DOUBLE_PRESS_MS } from '@/ui/design/controls/useIsNew';
import { pressGuard } from '@/ui/design/legacy/pressGuard';
import { holdTimers } from './holdTimers';

const { leastIntervalMs } = pressGuard;
const { pauseMs } = deeds;
const forPeople = { ...arrival };
const atOnce = { asked: 0, unasked: 0 };

/** Tests press a button again, or one in a new dialog, sooner than people do, the sooner the faster the machine. */
pressGuard.leastIntervalMs = 0;
deeds.pauseMs = 0;
Object.assign(arrival, atOnce);

/**
 * For tests of double presses: buttons take a press that follows within a second for a part of one, dialogs take none in their
 * first moments, and what ends or begins something none that was meant for another button, as for people.
 */
export function mindDoublePresses(): void {
  pressGuard.leastIntervalMs = leastIntervalMs;
  Object.assign(deeds, { pauseMs, lastPress: undefined });
  Object.assign(arrival, forPeople);
  onTestFinished(() => {
    pressGuard.leastIntervalMs = 0;
    deeds.pauseMs = 0;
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

/** Impatient people press again after so many ms. */
export const impatience = [250, 600, 1100] as const;

/**
 * Presses a button and then, so many ms after that, what has come to its place: `hasCome` waits for that, and until nothing lies
 * over it.
 */
export async function pressAgain(
  button: Locator,
  gapsMs: number | readonly number[],
  hasCome: () => Promise<unknown>,
): Promise<void> {
  const pressedAt = deeds.now();
  const clock = vi.spyOn(deeds, 'now').mockReturnValue(pressedAt);
  const usualMs = deeds.pauseMs;
  Object.assign(deeds, { pauseMs, lastPress: undefined });
  try {
    await button.click({ trial: true });
    const { left, top, width, height } = button.element().getBoundingClientRect();
    const [clientX, clientY] = [left + width / 2, top + height / 2];
    const press = () =>
      document
        .elementFromPoint(clientX, clientY)
        ?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, clientX, clientY }));
    press();
    await hasCome();
    for (const gapMs of [gapsMs].flat()) {
      clock.mockReturnValue(pressedAt + gapMs);
      press();
    }
  } finally {
    clock.mockRestore();
    deeds.pauseMs = usualMs;
  }
}
