import { useEffect, useState } from 'react';
import { SessionCookingState } from '@/base/catalogue/ovenStates';
import { useAppSelector } from '@/state/access/hooks';
import type { CookingSession } from '@/state/device/cookReports';
import { distinctNameSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';

const NO_SESSION: CookingSession = {};

const ends: readonly (string | undefined)[] = [SessionCookingState.COMPLETE, SessionCookingState.TERMINATED];

/** The oven's cook that a drawer is about, which says below its title which oven it means. The drawer closes when the cook is over. */
export function useOvenCook(sessionId: string) {
  const hide = useDialogHide();
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const session = process?.cookingSessions?.[0] ?? NO_SESSION;
  // Somebody may end it on another phone, and then nothing more is heard of it.
  const [wasThere] = useState(session !== NO_SESSION);
  const isOver = ends.includes(session.state) || (wasThere && session === NO_SESSION);
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);
  // It stays while the drawer goes.
  const [subtitle] = useState(
    useAppSelector((state) => distinctNameSelector(state, { deviceId: process?.deviceId })),
  );
  return { session, timestamp: process?.timestamp ?? 0, subtitle };
}
