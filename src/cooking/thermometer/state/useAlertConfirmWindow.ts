import { useEffect, useState } from 'react';
import { getClockChangeMs, readClock } from '@/state/access/clock';
import { useSliceActions } from '@/state/access/hooks';
import type { HubProcess } from '@/state/process/types';
import { getNewAlertId } from './cookState';

/** How long the user can confirm an alert if the hub doesn't wait for the confirmation. */
export const CONFIRM_WINDOW_MS = 30_000;

/**
 * Returns the time that the clock would show if nobody had changed it since the app started. The user may change the
 * clock while the view is open.
 */
const readStartClock = () => readClock() - getClockChangeMs();

/**
 * Whether the user can still confirm a recent alert. Several views can show the same cook, and learn of an alert at
 * different times. The first of them saves the time with the cook, and all views use that time, including pages that
 * are opened later.
 */
export function useAlertConfirmWindow(
  sessionId: string | undefined,
  process: HubProcess | undefined,
): boolean {
  const { updateUniqueProcess } = useSliceActions('Process');
  const [openedAt] = useState(readStartClock);
  const [overAt, setOverAt] = useState<number>();

  const newAlertId = getNewAlertId(process);
  useEffect(() => {
    if (!sessionId || !newAlertId) return;
    const newAlert = { prevTriggeredNotificationId: newAlertId, triggeredAt: readClock() };
    updateUniqueProcess({ sessionId, process: newAlert });
  }, [sessionId, newAlertId, updateUniqueProcess]);

  const storedAlertTime = process?.triggeredAt;
  const triggeredAt = storedAlertTime && storedAlertTime - getClockChangeMs();
  const isRecent = triggeredAt !== undefined && triggeredAt > openedAt - CONFIRM_WINDOW_MS;
  useEffect(() => {
    if (!isRecent) return;
    const left = Math.min(triggeredAt + CONFIRM_WINDOW_MS - readStartClock(), CONFIRM_WINDOW_MS);
    const timer = setTimeout(() => setOverAt(triggeredAt), left);
    return () => clearTimeout(timer);
  }, [isRecent, triggeredAt]);
  return isRecent && overAt !== triggeredAt;
}
