import { onTestFinished, vi } from 'vitest';

/** Stops the app's timers of this length, so that what shows only for a moment can be looked at. Answers how to go on. */
export function holdTimers(length: number): () => void {
  const held: (() => void)[] = [];
  const start = window.setTimeout;
  const spy = vi.spyOn(window, 'setTimeout');
  spy.mockImplementation(((callback: () => void, ms?: number, ...rest: unknown[]) => {
    if (ms !== length) return start(callback, ms, ...rest);
    return held.push(callback);
  }) as typeof window.setTimeout);
  return () => {
    spy.mockRestore();
    for (const callback of held) callback();
  };
}

/** The next of the app's timers of this length ends at once. */
export function skipNextTimer(length: number): void {
  const start = window.setTimeout;
  const spy = vi.spyOn(window, 'setTimeout');
  onTestFinished(() => void spy.mockRestore());
  spy.mockImplementation(((callback: () => void, ms?: number, ...rest: unknown[]) => {
    if (ms !== length) return start(callback, ms, ...rest);
    spy.mockRestore();
    return start(callback, 0, ...rest);
  }) as typeof window.setTimeout);
}
