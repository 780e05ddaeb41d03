import { useState } from 'react';
import { randomUuid } from '@/base/randomIds';
import type { ApplianceRequestState } from '@/state/access/applianceRequestState';

/**
 * Returns the state of the request that this view has started, and a function that starts a request. `record` describes
 * the latest request of any view and any appliance, so it is ignored if its id is different.
 */
export function useStartedRequest(record: ApplianceRequestState | undefined) {
  const [requestId, setRequestId] = useState<string>();
  const own = requestId && record?.requestId === requestId ? record : undefined;
  return {
    isRunning: own?.loading ?? false,
    hasSucceeded: Boolean(own?.data),
    error: own?.error,
    begin(send: (requestId: string) => void) {
      const id = randomUuid();
      setRequestId(id);
      send(id);
    },
    forget: () => setRequestId(undefined),
  };
}
