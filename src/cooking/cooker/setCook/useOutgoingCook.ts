import { useState } from 'react';
import { type PendingCook, useKeepPendingCook } from './pendingCooks';

/**
 * The cook that a screen has sent to a cooker. If the user leaves the screen, the app still asks them to press Start on
 * the cooker.
 */
export function useOutgoingCook() {
  const [sentCook, setSentCook] = useState<PendingCook>();
  useKeepPendingCook(sentCook);
  return [sentCook, setSentCook] as const;
}
