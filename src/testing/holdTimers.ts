import { onTestFinished, vi } from 'vitest';

/**
 * Stops the app's timers of this length, so that a test can check what is shown only for a moment. Returns a function
 * that lets them fire.
 */
export function holdTimers(length: number): () => void {
  const callbacks = new Map<unknown, () => void>();
  const { setTimeout: start, clearTimeout: end } = window;
  const starts = vi.spyOn(window, 'setTimeout');
  starts.mockImplementation(((callback: () => void, ms?: number, ...rest: unknown[]) => {
    if (ms !== length) return start(callback, ms, ...rest);
    // Return the id of an empty timer, so that it is unique.
    const id = start(() => undefined);
    callbacks.set(id, callback);
    return id;
  }) as typeof window.setTimeout);
  const ends = vi.spyOn(window, 'clearTimeout');
  ends.mockImplementation((id) => {
    callbacks.delete(id);
    end(id);
  });
  const restoreTimers = () => {
    starts.mockRestore();
    ends.mockRestore();
  };
  onTestFinished(restoreTimers);
  return () => {
    restoreTimers();
    for (const callback of callbacks.values()) callback();
  };
}

/** Makes the app's next timer of this length fire at once. */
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
