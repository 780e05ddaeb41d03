import type { Network, NetworkStatus } from '@/platform/network/types';
import type { PhoneEvents, PhoneWorldLink } from '@/platform/phoneWorld/types';
import { lasting as lastingTypes } from '../../../simulator/control/phoneWorld';

/** The made-up world around the phone, without a socket between the two. */
const listeners = new Map<string, Set<(data: never) => void>>();
const lasting = new Map<string, unknown>();
let hear: PhoneWorldLink['tellPhoneWorld'] = () => {};

/** Hears what the app tells the world from now on. */
export const followPhone = (listener: typeof hear) => {
  hear = listener;
};

export function changePhone<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]): void {
  if (lastingTypes.includes(type)) lasting.set(type, data);
  for (const listener of [...(listeners.get(type) ?? [])]) listener(data as never);
}

export const { onPhoneEvent, tellPhoneWorld, readPhoneWorld }: PhoneWorldLink = {
  onPhoneEvent(type, listener) {
    const others = listeners.get(type) ?? new Set();
    listeners.set(type, others.add(listener));
    if (lasting.has(type)) queueMicrotask(() => others.has(listener) && listener(lasting.get(type) as never));
    return () => others.delete(listener);
  },
  tellPhoneWorld: (type, data) => hear(type, data),
  readPhoneWorld: async (type) => lasting.get(type) as never,
};

/** A browser also knows by itself whether it is offline; here only the world does. */
export const onNetworkChange: Network['onNetworkChange'] = (listener) =>
  onPhoneEvent('network', ({ type, isInternetReachable }) =>
    listener({ type, isInternetReachable, details: null } as NetworkStatus),
  );
