import type { Store } from '@reduxjs/toolkit';
import { useEffect, useRef, useState } from 'react';
import { View, type ViewInstance, type ViewProps } from 'react-native';
import { Provider, useStore } from 'react-redux';
import { watchSight } from './watchSight';

/** Screen readers also read what lies outside of the window: one view after the other is brought up to date for them. */
const READ_OUT_EVERY_MS = 500;

/**
 * Live views that show nothing anybody sees: they hear of changes when they come into sight. What must go on in any case
 * doesn't belong in here.
 */
export function RestOutOfSight({ children, ...frame }: ViewProps) {
  const view = useRef<ViewInstance>(null);
  const live = useStore();
  const [{ store, setInSight }] = useState(() => createRestingStore(live));
  useEffect(() => (view.current ? watchSight(view.current, setInSight) : undefined), [setInSight]);
  return (
    <View {...frame} ref={view} collapsable={false}>
      <Provider store={store}>{children}</Provider>
    </View>
  );
}

/** What the views that rest have not heard yet, the oldest news first. */
const untold = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;

function tellNext(): void {
  const [next] = untold;
  next?.();
  if (untold.size > 0) return;
  clearInterval(timer);
  timer = undefined;
}

/** The app's store, whose news wait while nobody would see them. */
function createRestingStore(live: Store) {
  const listeners = new Set<() => void>();
  let state = live.getState();
  let isInSight = true;
  let stop = () => {};

  function tell() {
    untold.delete(tell);
    state = live.getState();
    for (const listener of [...listeners]) listener();
  }
  function hear() {
    if (isInSight) return tell();
    untold.add(tell);
    timer ??= setInterval(tellNext, READ_OUT_EVERY_MS);
  }

  const store: Store = {
    ...live,
    getState: () => state,
    subscribe(listener) {
      state = live.getState();
      if (listeners.size === 0) stop = live.subscribe(hear);
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
        if (listeners.size > 0) return;
        stop();
        untold.delete(tell);
      };
    },
  };
  function setInSight(now: boolean) {
    isInSight = now;
    if (now && untold.has(tell)) tell();
  }
  return { store, setInSight };
}
