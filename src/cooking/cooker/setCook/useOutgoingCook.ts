import { useState } from 'react';
import { type LeftCook, useKeptOnLeaving } from './leftCooks';

/** The cook that a screen has sent to a cooker. Somebody who leaves is still asked to start it there. */
export function useOutgoingCook() {
  const [sentCook, setSentCook] = useState<LeftCook>();
  useKeptOnLeaving(sentCook);
  return [sentCook, setSentCook] as const;
}
