import type { WebSocket } from 'ws';
import type { PhoneEvents, PhoneMessage } from '../../src/platform/phoneWorld/types.ts';
import { onMessage } from '../frame/socket.ts';

/** Types of events that describe a lasting state. Phones that connect later receive them, too. */
export const stateEventTypes: readonly string[] = [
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

const getInitial = () =>
  new Map<string, Record<string, unknown>>([
    // Empty settings make phones forget those of an earlier simulation.
    ['language', {}],
    ['camera', { back: '/media/roast-chicken.jpg', front: '/media/avatars/egg.png' }],
  ]);

const MAX_EVENTS = 500;

/** A connected phone: the app in a browser. */
export interface Phone {
  sendEvent<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]): void;
  onDisconnect(listener: () => void): void;
}

/** Handles an event. `phone` is undefined if the event doesn't come from a phone. */
type Listener = (data: unknown, phone?: Phone) => void;

/**
 * The simulated environment of the phones. It passes events between the app in a browser and everything around it:
 * tests, the control page and simulated appliances.
 */
export class PhoneEnvironment {
  readonly #phones = new Map<WebSocket, Phone>();
  #state = getInitial();
  readonly #listeners = new Map<string, Set<Listener>>();
  #recentEvents: PhoneMessage[] = [];
  /** Push messages that are delivered when the phones have a network again. */
  #pendingPushes: PhoneEvents['push'][] = [];

  connect(socket: WebSocket) {
    this.#phones.set(socket, {
      sendEvent: (type, data) => send(socket, { type, data }),
      onDisconnect: (listener) => socket.on('close', listener),
    });
    for (const [type, data] of this.#state) send(socket, { type, data, isLasting: true });
    send(socket, { type: 'known', data: {} });
    onMessage<PhoneMessage>(socket, (message) => this.#handleEvent(message, socket));
    socket.on('close', () => this.#phones.delete(socket));
  }

  /** Sends an event to all phones. Lasting states keep the members that `data` doesn't contain. */
  change<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]) {
    this.#handleEvent({ type, data });
  }

  /**
   * Listens to a type of event, to reply to the phone. Once a type has a listener, its events are no longer passed on
   * to other phones, except lasting states.
   */
  on(type: string, listener: Listener) {
    const listeners = this.#listeners.get(type) ?? new Set();
    this.#listeners.set(type, listeners.add(listener));
  }

  /** The recent events, the latest last. */
  getEvents(type?: string): readonly PhoneMessage[] {
    return this.#recentEvents.filter((message) => type === undefined || message.type === type);
  }

  state(): Record<string, unknown> {
    return Object.fromEntries(this.#state);
  }

  clear() {
    this.#state = getInitial();
    this.#recentEvents = [];
    this.#pendingPushes = [];
  }

  #handleEvent({ type, data }: PhoneMessage, from?: WebSocket) {
    if (type === 'push' && this.isOffline) return void this.#pendingPushes.push(data as PhoneEvents['push']);
    const isLasting = stateEventTypes.includes(type);
    const whole = isLasting ? { ...this.#state.get(type), ...(data as object) } : data;
    if (isLasting) this.#state.set(type, whole as Record<string, unknown>);
    const listeners = this.#listeners.get(type);
    if (isLasting || !listeners) {
      this.#recentEvents = [...this.#recentEvents, { type, data }].slice(-MAX_EVENTS);
      for (const socket of this.#phones.keys()) {
        if (socket !== from) send(socket, { type, data: whole, isLasting });
      }
    }
    for (const listener of listeners ?? []) listener(data, from && this.#phones.get(from));
    if (type === 'network' && !this.isOffline) {
      for (const message of this.#pendingPushes.splice(0)) this.change('push', message);
    }
  }

  /** Whether the phones have no connection to the cloud. Bluetooth still works. */
  get isOffline(): boolean {
    const { type, isInternetReachable } = this.#state.get('network') ?? {};
    return type === 'none' || isInternetReachable === false;
  }
}

const send = (socket: WebSocket, message: PhoneMessage) => socket.send(JSON.stringify(message));
