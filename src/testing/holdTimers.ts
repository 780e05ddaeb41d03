import { onTestFinished, vi } from 'vitest';

/** Stops the app's timers of this length, so that what shows only for a moment can be looked at. Answers how to go on. */
export function holdTimers(length: number): () => void {
  const held = new Map<unknown, () => void>();
  const { setTimeout: start, clearTimeout: end } = window;
  const starts = vi.spyOn(window, 'setTimeout');
  starts.mockImplementation(((callback: () => void, ms?: number, ...rest: unknown[]) => {
    if (ms !== length) return start(callback, ms, ...rest);
    // Of an empty timer, whose number nobody else has.
    const id = start(() => undefined);
    held.set(id, callback);
    return id;
  }) as typeof window.setTimeout);
  const ends = vi.spyOn(window, 'clearTimeout');
  ends.mockImplementation((id) => {
    held.delete(id);
    end(id);
  });
  const letGo = () => {
    starts.mockRestore();
    ends.mockRestore();
  };
  // The next test's views need theirs.
  onTestFinished(letGo);
  return () => {
    letGo();
    for (const callback of held.values()) callback();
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
