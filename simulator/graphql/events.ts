import { EventEmitter, on } from 'node:events';
import type { Cloud } from '../cloud.ts';

const emitters = new WeakMap<Cloud, EventEmitter>();

function emitterOf(cloud: Cloud): EventEmitter {
  const emitter = emitters.get(cloud) ?? new EventEmitter().setMaxListeners(0);
  emitters.set(cloud, emitter);
  return emitter;
}

const nameOf = (root: string, value: unknown) => `${root} ${value}`;

/**
 * Sends an event to the subscribers of `root`. `argument` names both an argument of the subscription and a field of the
 * event: only subscribers for whom the two have the same value receive the event.
 */
export function publish(cloud: Cloud, root: string, argument: string, event: object) {
  const value = (event as Record<string, unknown>)[argument];
  emitterOf(cloud).emit(nameOf(root, value), { [root]: event });
}

/** Whether `root` has subscribers whose argument has this value. Only tests use this function. */
export const hasSubscribers = (cloud: Cloud, root: string, value: unknown) =>
  emitterOf(cloud).listenerCount(nameOf(root, value)) > 0;

/** The events for a subscription to `root`, until the iterator is closed. */
export function subscribe(cloud: Cloud, root: string, value: unknown): AsyncIterableIterator<unknown> {
  const events = on(emitterOf(cloud), nameOf(root, value));
  return {
    [Symbol.asyncIterator]() {
      return this;
    },
    async next() {
      const { value: event, done } = await events.next();
      return done ? { value: undefined, done } : { value: event[0], done: false };
    },
    async return() {
      await events.return?.();
      return { value: undefined, done: true };
    },
  };
}
