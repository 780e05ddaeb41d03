import { vi } from 'vitest';
import { config } from '@/base/config';
import type { PhoneEvents, PhoneMessage } from '@/platform/phoneWorld/types';

/**
 * The made-up world around the browser, at the other end of the app's own socket: what its cameras see, what people answer when
 * they are asked for a permission. A file starts it before the app first asks.
 */
export function startPhoneWorld(events: Partial<PhoneEvents> = {}) {
  const known = new Map(Object.entries(events));
  let hear = (_message: PhoneMessage) => {};
  const connect = () => {
    const socket = { readyState: WebSocket.OPEN, send() {}, onopen() {}, onmessage(_: { data: string }) {} };
    hear = (message) => socket.onmessage({ data: JSON.stringify(message) });
    queueMicrotask(() => {
      socket.onopen();
      for (const [type, data] of known) hear({ type, data, isLasting: true });
      hear({ type: 'known', data: {} });
    });
    return socket;
  };
  const construct = (Socket: typeof WebSocket, [address, ...rest]: [string]) =>
    address === config.PHONE_WORLD_URL ? connect() : new Socket(address, ...rest);
  vi.stubGlobal('WebSocket', new Proxy(WebSocket, { construct }));
  return {
    change<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]): void {
      known.set(type, data);
      hear({ type, data, isLasting: true });
    },
  };
}
