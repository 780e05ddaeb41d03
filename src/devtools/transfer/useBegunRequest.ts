import { useState } from 'react';
import { randomUuid } from '@/base/randomIds';
import type { ApplianceRequest } from '@/state/access/applianceRequest';

/**
 * Follows the request that this view has begun, and no other: the record tells of the latest one, of any view and appliance.
 */
export function useBegunRequest(record: ApplianceRequest | undefined) {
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
