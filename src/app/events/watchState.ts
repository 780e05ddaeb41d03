import type { RootState } from '@/state/slices';

interface Source {
  getState(): RootState;
  subscribe(listener: () => void): () => void;
}

/**
 * Hears each new value of a selector, at once and without drawing a view: appliances report several times a second,
 * and these listeners live at the app's root. Answers how to stop.
 */
export function watchState<Value>(
  store: Source,
  select: (state: RootState) => Value,
  listener: (value: Value, previous: Value) => void,
): () => void {
  let last = select(store.getState());
  return store.subscribe(() => {
    const value = select(store.getState());
    if (value === last) return;
    const previous = last;
    last = value;
    listener(value, previous);
  });
}
