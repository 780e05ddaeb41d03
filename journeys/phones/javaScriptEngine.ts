import { createContext, runInContext } from 'node:vm';

/** Removes the built-in objects and methods that Node has and Hermes lacks, at least in some versions. */
const REMOVE_MISSING_FEATURES = `
  for (const name of ['toReversed', 'toSorted', 'toSpliced']) delete Array.prototype[name];
  for (const name of ['isDisjointFrom', 'isSubsetOf', 'isSupersetOf', 'union', 'intersection', 'difference',
    'symmetricDifference']) delete Set.prototype[name];
  for (const name of Object.getOwnPropertyNames(Intl)) {
    if (!['Collator', 'DateTimeFormat', 'NumberFormat', 'getCanonicalLocales'].includes(name)) delete Intl[name];
  }
  for (const { prototype } of [Intl.DateTimeFormat, Intl.NumberFormat]) {
    for (const name of ['formatRange', 'formatRangeToParts']) delete prototype[name];
  }
  for (const name of ['Atomics', 'Iterator', 'SharedArrayBuffer', 'WebAssembly']) delete globalThis[name];
  delete Array.fromAsync;
  delete Map.groupBy;
  delete Object.groupBy;
  delete Promise.try;
  delete Promise.withResolvers;
`;

export interface JavaScriptEngine {
  globals: Record<string, unknown>;
  run(code: string, fileName: string): void;
  /** Number of timers that have fired so far. Each would wake a sleeping phone. */
  countWakeUps(): number;
  /** Stops all timers of the program. */
  stop(): void;
}

type Task = (...values: unknown[]) => void;

/** Creates a JavaScript context with the features of Hermes, but without those of browsers and Node. */
export function createJavaScriptEngine(): JavaScriptEngine {
  const context = createContext({});
  const run = (code: string, filename: string) => void runInContext(code, context, { filename });
  run(REMOVE_MISSING_FEATURES, 'lacking.js');
  const globals = runInContext('globalThis', context) as JavaScriptEngine['globals'];

  let isOver = false;
  const unlessOver =
    (task: Task) =>
    (...values: unknown[]) => {
      if (!isOver) task(...values);
    };
  let wakes = 0;
  const waking = (task: Task) =>
    unlessOver((...values) => {
      wakes += 1;
      task(...values);
    });
  const timers = new Set<NodeJS.Timeout>();
  const addTimer = (timer: NodeJS.Timeout) => {
    timers.add(timer);
    return timer;
  };
  const removeTimer = (timer?: NodeJS.Timeout) => {
    if (timer) timers.delete(timer);
    clearTimeout(timer);
  };
  Object.assign(globals, {
    global: globals,
    TextEncoder,
    TextDecoder,
    atob,
    btoa,
    HermesInternal: { hasPromise: () => true, getRuntimeProperties: () => ({}) },
    nativePerformanceNow: () => performance.now(),
    queueMicrotask,
    setTimeout: (task: Task, ms?: number, ...values: unknown[]) =>
      addTimer(setTimeout(waking(task), ms, ...values)),
    setInterval: (task: Task, ms?: number, ...values: unknown[]) =>
      addTimer(setInterval(waking(task), ms, ...values)),
    setImmediate: (task: Task, ...values: unknown[]) => setImmediate(unlessOver(task), ...values),
    requestAnimationFrame: (task: (now: number) => void) =>
      addTimer(
        setTimeout(
          waking(() => task(performance.now())),
          16,
        ),
      ),
    clearTimeout: removeTimer,
    clearInterval: removeTimer,
    clearImmediate,
    cancelAnimationFrame: removeTimer,
  });
  return {
    globals,
    run,
    countWakeUps: () => wakes,
    stop() {
      isOver = true;
      for (const timer of timers) clearTimeout(timer);
    },
  };
}
