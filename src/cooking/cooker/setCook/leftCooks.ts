import { useEffect, useEffectEvent, useState } from 'react';
import { getUserId } from '@/state/auth/getUserId';
import type { SentCook } from './useSentCook';

export type LeftCook = SentCook & { deviceId: string };

let cooks: readonly LeftCook[] = [];
const listeners = new Set<() => void>();

function put(next: readonly LeftCook[]): void {
  cooks = next;
  for (const listener of listeners) listener();
}

const without = (deviceId: string) => cooks.filter((cook) => cook.deviceId !== deviceId);

/** The cooks that were on their way to a cooker when the user left its screen, the latest of each cooker. */
export const leftCooks = {
  get: () => cooks,
  find: (deviceId: string) => cooks.find((cook) => cook.deviceId === deviceId),
  add: (cook: LeftCook) => put([...without(cook.deviceId), cook]),
  remove: (deviceId: string) => put(without(deviceId)),
  clear: () => put([]),
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};

/** Keeps the cook that a screen has sent when that is left, unless its person has left, too. */
export function useKeptOnLeaving(cook: LeftCook | undefined): void {
  const [sender] = useState(getUserId);
  const leave = useEffectEvent(() => cook && getUserId() === sender && leftCooks.add(cook));
  useEffect(() => () => void leave(), []);
}
