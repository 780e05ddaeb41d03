import { useEffect, useState } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import type { CookProcess } from '@/state/process/types';
import { getNewTrigger } from './cookState';

/** How long somebody is asked to confirm an alert that the hub doesn't wait for. */
export const TAP_WINDOW_MS = 30_000;

/**
 * Whether an alert that came while the view was open may still be confirmed. Several views can follow one cook, and hear
 * of an alert a moment apart: the first one notes its time on the cook, by which all of them go.
 */
export function useTapWindow(sessionId: string | undefined, process: CookProcess | undefined): boolean {
  const { updateUniqueProcess } = useSliceActions('Process');
  const [openedAt] = useState(Date.now);
  const [overAt, setOverAt] = useState<number>();

  const newTrigger = getNewTrigger(process);
  useEffect(() => {
    if (!sessionId || !newTrigger) return;
    const noted = { prevTriggeredNotificationId: newTrigger, triggeredAt: Date.now() };
    updateUniqueProcess({ sessionId, process: noted });
  }, [sessionId, newTrigger, updateUniqueProcess]);

  const triggeredAt = process?.triggeredAt;
  const hasSeenIt = triggeredAt !== undefined && triggeredAt >= openedAt;
  useEffect(() => {
    if (!hasSeenIt) return;
    const left = Math.min(triggeredAt + TAP_WINDOW_MS - Date.now(), TAP_WINDOW_MS);
    const timer = setTimeout(() => setOverAt(triggeredAt), left);
    return () => clearTimeout(timer);
  }, [hasSeenIt, triggeredAt]);
  return hasSeenIt && overAt !== triggeredAt;
}
