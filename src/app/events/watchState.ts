import type { AppStore } from '@/state/access/store';
import type { RootState } from '@/state/slices';

/**
 * Hears each new value of a selector, at once and without drawing a view: an alert may come and go between two
 * frames. The workers hear of the action that changed it only afterwards, so what a listener dispatches must rely on
 * its payload and the state, not on what they have done. Answers how to stop.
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
