import { useEffect, useEffectEvent } from 'react';
import { createEvent } from '@/base/event';

/** A link or a notification opens a page, which would lie below whatever drawer somebody has left open. */
export const wayCleared = createEvent<void>();

/** Lets an open drawer go as by the phone's back button. */
export function useWayCleared(isUp: boolean, leave: () => void): void {
  const tellLeave = useEffectEvent(leave);
  useEffect(() => (isUp ? wayCleared.listen(() => tellLeave()) : undefined), [isUp]);
}
