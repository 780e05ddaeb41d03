import type { WebSocket } from 'ws';
import type { PhoneEvents, PhoneMessage } from '../../src/platform/phoneWorld/types.ts';
import { onMessage } from '../frame/socket.ts';

/** What stays true until it changes. A phone that connects later hears it too. */
export const lasting: readonly string[] = [
  'language',
  'network',
  'appState',
  'permissions',
  'camera',
  'bluetooth',
  'pushToken',
  'launch',
  'remoteConfig',
] satisfies (keyof PhoneEvents)[];

/** What holds until somebody changes it. */
const getInitial = () =>
  new Map<string, Record<string, unknown>>([
    ['camera', { back: '/media/roast-chicken.jpg', front: '/media/avatars/egg.png' }],
  ]);

const MAX_TOLD = 500;

/** A phone that is connected: the app in a browser. */
export interface Phone {
  tell<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]): void;
  onLeave(listener: () => void): void;
}

/** `phone` is absent when the world itself says it. */
type Listener = (data: unknown, phone?: Phone) => void;

/**
 * The world around the phones: everybody who is connected hears what the others say. The app in the browser is one of
 * them; a test, a person or a simulated appliance are the rest of the world.
 */
export class PhoneWorld {
  readonly #connections = new Map<WebSocket, Phone>();
  #state = getInitial();
  readonly #listeners = new Map<string, Set<Listener>>();
  #told: PhoneMessage[] = [];
  /** Push messages that wait until the phones have a network. */
  #late: PhoneEvents['push'][] = [];

  connect(socket: WebSocket) {
    this.#connections.set(socket, {
      tell: (type, data) => send(socket, { type, data }),
      onLeave: (listener) => socket.on('close', listener),
    });
    for (const [type, data] of this.#state) send(socket, { type, data, isLasting: true });
    send(socket, { type: 'known', data: {} });
    onMessage<PhoneMessage>(socket, (message) => this.#hear(message, socket));
    socket.on('close', () => this.#connections.delete(socket));
  }

  /** Changes the world of every phone. What lasts keeps the members that `data` does not name. */
  change<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]) {
    this.#hear({ type, data });
  }

  /** Hears what phones tell, and may answer the one that told it. What doesn't last is then between these two. */
  on(type: string, listener: Listener) {
    const listeners = this.#listeners.get(type) ?? new Set();
    this.#listeners.set(type, listeners.add(listener));
  }

  /** What phones and others have said so far, the latest last. */
  told(type?: string): readonly PhoneMessage[] {
    return this.#told.filter((message) => type === undefined || message.type === type);
  }

  state(): Record<string, unknown> {
    return Object.fromEntries(this.#state);
  }

  clear() {
    this.#state = getInitial();
    this.#told = [];
    this.#late = [];
  }

  #hear({ type, data }: PhoneMessage, from?: WebSocket) {
    if (type === 'push' && this.isOffline) return void this.#late.push(data as PhoneEvents['push']);
    const isLasting = lasting.includes(type);
    const whole = isLasting ? { ...this.#state.get(type), ...(data as object) } : data;
    if (isLasting) this.#state.set(type, whole as Record<string, unknown>);
    const listeners = this.#listeners.get(type);
    if (isLasting || !listeners) {
      this.#told = [...this.#told, { type, data }].slice(-MAX_TOLD);
      for (const socket of this.#connections.keys()) {
        if (socket !== from) send(socket, { type, data: whole, isLasting });
      }
    }
    for (const listener of listeners ?? []) listener(data, from && this.#connections.get(from));
    if (type === 'network' && !this.isOffline) {
      for (const message of this.#late.splice(0)) this.change('push', message);
    }
  }

  /** Nothing reaches the phones but by their radio. */
  get isOffline(): boolean {
    const { type, isInternetReachable } = this.#state.get('network') ?? {};
    return type === 'none' || isInternetReachable === false;
  }
}

const send = (socket: WebSocket, message: PhoneMessage) => socket.send(JSON.stringify(message));
