import { useEffect, useEffectEvent, useState } from 'react';
import { getUserId } from '@/state/auth/getUserId';
import type { SentCook } from './useSentCook';

export type PendingCook = SentCook & { deviceId: string };

let cooks: readonly PendingCook[] = [];
const listeners = new Set<() => void>();

function updateCooks(next: readonly PendingCook[]): void {
  cooks = next;
  for (const listener of listeners) listener();
}

const without = (deviceId: string) => cooks.filter((cook) => cook.deviceId !== deviceId);

/** Cooks that were still being sent when the user left the cooker's screen: the latest one of each cooker. */
export const pendingCooks = {
  get: () => cooks,
  find: (deviceId: string) => cooks.find((cook) => cook.deviceId === deviceId),
  add: (cook: PendingCook) => updateCooks([...without(cook.deviceId), cook]),
  remove: (deviceId: string) => updateCooks(without(deviceId)),
  clear: () => updateCooks([]),
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};

/** Adds a screen's sent cook to `pendingCooks` when the user leaves the screen, unless the account has changed. */
export function useKeepPendingCook(cook: PendingCook | undefined): void {
  const [sender] = useState(getUserId);
  const leave = useEffectEvent(() => cook && getUserId() === sender && pendingCooks.add(cook));
  useEffect(() => () => void leave(), []);
}
