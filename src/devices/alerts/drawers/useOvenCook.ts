import { useEffect, useState } from 'react';
import { SessionCookingState } from '@/base/catalogue/ovenStates';
import { useAppSelector } from '@/state/access/hooks';
import type { OvenSession } from '@/state/device/cookReports';
import { distinctNameSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';

const NO_SESSION: OvenSession = {};

const endStates: readonly (string | undefined)[] = [
  SessionCookingState.COMPLETE,
  SessionCookingState.TERMINATED,
];

/**
 * Returns the oven's cook for a drawer, and a subtitle with the oven's name. Closes the drawer when the cook is over.
 */
export function useOvenCook(sessionId: string) {
  const hide = useDialogHide();
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const session = process?.cookingSessions?.[0] ?? NO_SESSION;
  // The cook may be ended on another phone. Its record then disappears without a final report, which also counts as the
  // end.
  const [hadSession] = useState(session !== NO_SESSION);
  const isOver = endStates.includes(session.state) || (hadSession && session === NO_SESSION);
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);
  // Keep the first subtitle. The cook's record may disappear while the drawer closes.
  const [subtitle] = useState(
    useAppSelector((state) => distinctNameSelector(state, { deviceId: process?.deviceId })),
  );
  return { session, timestamp: process?.timestamp ?? 0, subtitle };
}
