import { pressGuard } from '@/ui/design/legacy/pressGuard';

/** For files whose tests press a button again sooner than people do: every press counts. */
export function acceptQuickPresses(): void {
  pressGuard.leastIntervalMs = 0;
}
