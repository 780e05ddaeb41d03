import { useEffect, useState } from 'react';
import { getSetMs, readClock } from '@/state/access/clock';
import { useSliceActions } from '@/state/access/hooks';
import type { CookProcess } from '@/state/process/types';
import { getNewTrigger } from './cookState';

/** How long somebody is asked to confirm an alert that the hub doesn't wait for. */
export const TAP_WINDOW_MS = 30_000;

/** By the clock as it was at the app's start: somebody may set it while the view is open. */
const readStartClock = () => readClock() - getSetMs();

/**
 * Whether an alert that has just come may still be confirmed. Several views can follow one cook, and hear of an alert a
 * moment apart: the first one notes its time on the cook, by which all of them go, also a page that its notification opens.
 */
export function useTapWindow(sessionId: string | undefined, process: CookProcess | undefined): boolean {
  const { updateUniqueProcess } = useSliceActions('Process');
  const [openedAt] = useState(readStartClock);
  const [overAt, setOverAt] = useState<number>();

  const newTrigger = getNewTrigger(process);
  useEffect(() => {
    if (!sessionId || !newTrigger) return;
    const noted = { prevTriggeredNotificationId: newTrigger, triggeredAt: readClock() };
    updateUniqueProcess({ sessionId, process: noted });
  }, [sessionId, newTrigger, updateUniqueProcess]);

  const notedAt = process?.triggeredAt;
  const triggeredAt = notedAt && notedAt - getSetMs();
  const isRecent = triggeredAt !== undefined && triggeredAt > openedAt - TAP_WINDOW_MS;
  useEffect(() => {
    if (!isRecent) return;
    const left = Math.min(triggeredAt + TAP_WINDOW_MS - readStartClock(), TAP_WINDOW_MS);
    const timer = setTimeout(() => setOverAt(triggeredAt), left);
    return () => clearTimeout(timer);
  }, [isRecent, triggeredAt]);
  return isRecent && overAt !== triggeredAt;
}
