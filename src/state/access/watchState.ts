import type { AppStore } from '@/state/access/store';
import type { RootState } from '@/state/slices';

/**
 * Calls a listener with each new value of a selector, even if the value changes several times between two frames. The
 * listener runs before the workers receive the action that changed the value. If the listener dispatches actions, these
 * must therefore not rely on the workers' reaction to that change. Returns a function that stops watching.
 */
export function watchState<Value>(
  store: Pick<AppStore, 'getState' | 'subscribeToEach'>,
  select: (state: RootState) => Value,
  listener: (value: Value, previous: Value) => void,
): () => void {
  let last = select(store.getState());
  return store.subscribeToEach(() => {
    const value = select(store.getState());
    if (value === last) return;
    const previous = last;
    last = value;
    listener(value, previous);
  });
}
