import { vi } from 'vitest';
import { config } from '@/base/config';
import type { PhoneEvents, PhoneMessage } from '@/platform/phoneWorld/types';

/**
 * Simulates what is around the phone, through the app's own socket: what its cameras see, and how users answer
 * permission requests. Start it before the app first needs it.
 */
export function simulatePhoneEnvironment(events: Partial<PhoneEvents> = {}) {
  const known = new Map(Object.entries(events));
  let receive = (_message: PhoneMessage) => {};
  const connect = () => {
    const socket = { readyState: WebSocket.OPEN, send() {}, onopen() {}, onmessage(_: { data: string }) {} };
    receive = (message) => socket.onmessage({ data: JSON.stringify(message) });
    queueMicrotask(() => {
      socket.onopen();
      for (const [type, data] of known) receive({ type, data, isLasting: true });
      receive({ type: 'known', data: {} });
    });
    return socket;
  };
  const construct = (Socket: typeof WebSocket, [address, ...rest]: [string]) =>
    address === config.PHONE_WORLD_URL ? connect() : new Socket(address, ...rest);
  vi.stubGlobal('WebSocket', new Proxy(WebSocket, { construct }));
  return {
    change<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]): void {
      known.set(type, data);
      receive({ type, data, isLasting: true });
    },
  };
}
