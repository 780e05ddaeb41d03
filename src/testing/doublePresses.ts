import { onTestFinished } from 'vitest';
import { pressGuard } from '@/ui/design/legacy/pressGuard';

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
