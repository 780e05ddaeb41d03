import { config } from '@/base/config';
import type { PhoneMessage, SimulatorConnection } from './types';

const RETRY_MS = 1000;

const listeners = new Map<string, Set<(data: never) => void>>();
const lasting = new Map<string, unknown>();
let socket: WebSocket | undefined;
let unsent: string[] = [];
let wasReached = false;
let markValuesReceived = () => {};
const valuesReceived = new Promise<void>((resolve) => {
  markValuesReceived = resolve;
});

function connect() {
  if (!config.PHONE_WORLD_URL) markValuesReceived();
  if (!config.PHONE_WORLD_URL || socket) return;
  const opening = new WebSocket(config.PHONE_WORLD_URL);
  socket = opening;
  opening.onopen = () => {
    wasReached = true;
    for (const text of unsent) opening.send(text);
    unsent = [];
  };
  opening.onmessage = ({ data }) => handleMessage(JSON.parse(data));
  opening.onclose = () => {
    socket = undefined;
    unsent = [];
    markValuesReceived();
    handleMessage({ type: 'lost', data: {} });
    // Connect again if the simulator was reached before, because it is restarting. If it has never responded, there is
    // no simulator.
    if (wasReached) setTimeout(connect, RETRY_MS);
  };
}

function handleMessage({ type, data, isLasting }: PhoneMessage) {
  if (type === 'known') markValuesReceived();
  if (isLasting) lasting.set(type, data);
  for (const listener of [...(listeners.get(type) ?? [])]) listener(data as never);
}

export const { onPhoneEvent, sendToSimulator, getSimulatorValue }: SimulatorConnection = {
  onPhoneEvent(type, listener) {
    connect();
    const others = listeners.get(type) ?? new Set();
    listeners.set(type, others.add(listener));
    if (lasting.has(type)) queueMicrotask(() => others.has(listener) && listener(lasting.get(type) as never));
    return () => others.delete(listener);
  },
  sendToSimulator(type, data) {
    connect();
    const text = JSON.stringify({ type, data });
    if (socket?.readyState === WebSocket.OPEN) socket.send(text);
    else if (socket) unsent.push(text);
  },
  async getSimulatorValue(type) {
    connect();
    await valuesReceived;
    return lasting.get(type) as never;
  },
};
