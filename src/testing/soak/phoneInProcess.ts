import type { Network, NetworkStatus } from '@/platform/network/types';
import type { PhoneEvents, SimulatorConnection } from '@/platform/phoneWorld/types';
import { stateEventTypes as lastingTypes } from '../../../simulator/control/phoneEnvironment';

/** Replaces the web socket between the app and the phone's simulated environment with function calls. */
const listeners = new Map<string, Set<(data: never) => void>>();
const currentValues = new Map<string, unknown>();
let receiveAppMessage: SimulatorConnection['sendToSimulator'] = () => {};

/** Sets the function that receives what the app sends to its surroundings. */
export const setAppMessageListener = (listener: typeof receiveAppMessage) => {
  receiveAppMessage = listener;
};

export function changePhone<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]): void {
  if (lastingTypes.includes(type)) currentValues.set(type, data);
  for (const listener of [...(listeners.get(type) ?? [])]) listener(data as never);
}

export const { onPhoneEvent, sendToSimulator, getSimulatorValue }: SimulatorConnection = {
  onPhoneEvent(type, listener) {
    const others = listeners.get(type) ?? new Set();
    listeners.set(type, others.add(listener));
    if (currentValues.has(type))
      queueMicrotask(() => others.has(listener) && listener(currentValues.get(type) as never));
    return () => others.delete(listener);
  },
  sendToSimulator: (type, data) => receiveAppMessage(type, data),
  getSimulatorValue: async (type) => currentValues.get(type) as never,
};

/** Browsers also detect by themselves whether they are offline. Here only the simulation reports it. */
export const onNetworkChange: Network['onNetworkChange'] = (listener) =>
  onPhoneEvent('network', ({ type, isInternetReachable }) =>
    listener({ type, isInternetReachable, details: null } as NetworkStatus),
  );
