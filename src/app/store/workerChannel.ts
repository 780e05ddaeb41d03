import type { Action } from '@reduxjs/toolkit';
import { type EffectMiddleware, END, type MulticastChannel, stdChannel } from 'redux-saga';
import { sagaLog } from '@/base/log';

type Taker = Parameters<MulticastChannel<Action>['take']>[0] & { cancel?: () => void };

type Matcher = (action: Action) => boolean;

interface Waiting {
  taker: Taker;
  matches: Matcher;
  /** Position in the queue. Workers that began to wait earlier are served first. */
  place: number;
}

const ANY = '*';

/** Returns the types of the actions that a pattern can match. Returns `ANY` if the type alone doesn't decide. */
function typesOf(pattern: unknown): string[] {
  if (Array.isArray(pattern)) {
    const types = pattern.flatMap(typesOf);
    return types.length === 0 || types.includes(ANY) ? [ANY] : types;
  }
  const isCreator = typeof pattern === 'function' && Object.hasOwn(pattern, 'toString');
  return [isCreator || typeof pattern === 'string' ? String(pattern) : ANY];
}

/**
 * Whether a worker's pattern matches the action. If the pattern throws, only that worker misses the action, and the
 * dispatching code isn't affected.
 */
function isAwaited(matches: Matcher, action: Action): boolean {
  try {
    return matches(action);
  } catch (error) {
    sagaLog.error(`A worker can not tell whether it waits for ${action.type}:`, error);
    return false;
  }
}

/**
 * Creates the channel that passes actions to the workers. Hundreds of workers wait at a time, and the library's own
 * channel checks all of them for each action. This one checks only those that may match the action's type. Otherwise it
 * behaves the same, and keeps the same order.
 */
export function createWorkerChannel() {
  const library = stdChannel<Action>();
  const waitingFor = new Map<string, Set<Waiting>>();
  const listWaiting = (type: string) => [...(waitingFor.get(type) ?? [])];
  /** Pattern of the worker that is about to take an action. The channel's `take` only receives a function. */
  let pattern: unknown;
  let lastPlace = 0;
  let isClosed = false;

  function deliver(action: Action) {
    const [known, others] = [listWaiting(action.type), listWaiting(ANY)];
    for (let [first, second] = [0, 0]; first < known.length || second < others.length; ) {
      const isKnownNext = (known[first]?.place ?? Infinity) < (others[second]?.place ?? Infinity);
      const { taker, matches } = (isKnownNext ? known[first++] : others[second++]) as Waiting;
      if (!isAwaited(matches, action)) continue;
      taker.cancel?.();
      taker(action);
    }
  }

  function close() {
    isClosed = true;
    const allWaiting = new Set([...waitingFor.keys()].flatMap(listWaiting));
    for (const { taker } of [...allWaiting].sort((one, other) => one.place - other.place)) taker(END);
  }

  // Let the library's channel schedule the actions. This function passes each of them to the workers. It returns false,
  // so that it stays registered until the channel closes.
  library.take(close, (action) => {
    deliver(action);
    return false;
  });

  function take(taker: Taker, matches: Matcher = () => true) {
    if (isClosed) return taker(END);
    lastPlace += 1;
    const waiting = { taker, matches, place: lastPlace };
    const types = typesOf(pattern);
    for (const type of types) {
      const others = waitingFor.get(type);
      if (others) others.add(waiting);
      else waitingFor.set(type, new Set([waiting]));
    }
    taker.cancel = () => {
      for (const type of types) waitingFor.get(type)?.delete(waiting);
    };
  }

  /** Actions that were dispatched before the workers had loaded. */
  let early: Action[] | undefined;

  function put(action: Action) {
    if (early) early.push(action);
    else library.put(action);
  }

  /**
   * Keeps actions until the workers have loaded. `release` passes them on in their order. `withdraw` removes some of
   * them before that.
   */
  function hold() {
    early = [];
    return {
      release() {
        const heldActions = early ?? [];
        early = undefined;
        for (const action of heldActions) library.put(action);
      },
      withdraw(matches: (action: Action) => boolean): Action[] {
        const withdrawn = early?.filter(matches) ?? [];
        early = early?.filter((action) => !withdrawn.includes(action));
        return withdrawn;
      },
    };
  }

  const capturePattern: EffectMiddleware = (next) => (effect) => {
    pattern = effect?.payload?.pattern;
    try {
      next(effect);
    } finally {
      pattern = undefined;
    }
  };
  return { channel: { ...library, take, put }, effectMiddlewares: [capturePattern], hold };
}
