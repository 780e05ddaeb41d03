import { useEffect, useEffectEvent, useState } from 'react';
import { type LeftCook, leftCooks } from './leftCooks';

/** The cook that a screen has sent to a cooker. Somebody who leaves is still asked to start it there. */
export function useOutgoingCook() {
  const [sentCook, setSentCook] = useState<LeftCook>();
  const leave = useEffectEvent(() => sentCook && leftCooks.add(sentCook));
  useEffect(() => () => void leave(), []);
  return [sentCook, setSentCook] as const;
}
