import type { Action } from '@reduxjs/toolkit';
import { type EffectMiddleware, END, type MulticastChannel, stdChannel } from 'redux-saga';
import { sagaLog } from '@/base/log';

type Taker = Parameters<MulticastChannel<Action>['take']>[0] & { cancel?: () => void };

type Matcher = (action: Action) => boolean;

interface Waiting {
  taker: Taker;
  matches: Matcher;
  /** A worker that began to wait earlier is served earlier. */
  place: number;
}

const ANY = '*';

/** The types of the actions that a pattern can match, or `ANY` where only the action itself tells. */
function typesOf(pattern: unknown): string[] {
  if (Array.isArray(pattern)) {
    const types = pattern.flatMap(typesOf);
    return types.length === 0 || types.includes(ANY) ? [ANY] : types;
  }
  const isCreator = typeof pattern === 'function' && Object.hasOwn(pattern, 'toString');
  return [isCreator || typeof pattern === 'string' ? String(pattern) : ANY];
}

/** A worker that can't read an action doesn't want it. The others hear of it, and the dispatching caller isn't disturbed. */
function isWanted(matches: Matcher, action: Action): boolean {
  try {
    return matches(action);
  } catch (error) {
    sagaLog.error(`A worker can not tell whether it waits for ${action.type}:`, error);
    return false;
  }
}

/**
 * What brings actions to the workers. Hundreds of them wait, and the library's own channel asks each about every action. This
 * one asks only those that may mean its type, and otherwise does the same in the same order.
 */
export function createWorkerChannel() {
  const library = stdChannel<Action>();
  const waitingFor = new Map<string, Set<Waiting>>();
  const listWaiting = (type: string) => [...(waitingFor.get(type) ?? [])];
  /** What the worker waits for that is about to take: the channel itself is only given a function. */
  let pattern: unknown;
  let lastPlace = 0;
  let isClosed = false;

  function deliver(action: Action) {
    const [known, others] = [listWaiting(action.type), listWaiting(ANY)];
    for (let [first, second] = [0, 0]; first < known.length || second < others.length; ) {
      const isKnownNext = (known[first]?.place ?? Infinity) < (others[second]?.place ?? Infinity);
      const { taker, matches } = (isKnownNext ? known[first++] : others[second++]) as Waiting;
      if (!isWanted(matches, action)) continue;
      taker.cancel?.();
      taker(action);
    }
  }

  function close() {
    isClosed = true;
    const everybody = new Set([...waitingFor.keys()].flatMap(listWaiting));
    for (const { taker } of [...everybody].sort((one, other) => one.place - other.place)) taker(END);
  }

  // The library's channel says when an action's turn has come. Nothing but its end is ever taken from it.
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

  /** Actions that came before the workers. */
  let early: Action[] | undefined;

  function put(action: Action) {
    if (early) early.push(action);
    else library.put(action);
  }

  /**
   * Keeps actions for workers that are still on their way. `release` lets these hear them in their order, and `withdraw` takes some
   * back before.
   */
  function hold() {
    early = [];
    return {
      release() {
        const kept = early ?? [];
        early = undefined;
        for (const action of kept) library.put(action);
      },
      withdraw(matches: (action: Action) => boolean): Action[] {
        const withdrawn = early?.filter(matches) ?? [];
        early = early?.filter((action) => !withdrawn.includes(action));
        return withdrawn;
      },
    };
  }

  const hearPattern: EffectMiddleware = (next) => (effect) => {
    pattern = effect?.payload?.pattern;
    try {
      next(effect);
    } finally {
      pattern = undefined;
    }
  };
  return { channel: { ...library, take, put }, effectMiddlewares: [hearPattern], hold };
}
