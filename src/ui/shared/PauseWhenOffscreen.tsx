import type { Store } from '@reduxjs/toolkit';
import { useEffect, useRef, useState } from 'react';
import { View, type ViewInstance, type ViewProps } from 'react-native';
import { Provider, useStore } from 'react-redux';
import { watchVisibility } from './watchVisibility';

/** Interval in ms at which one outdated view outside the window is updated. Screen readers also read these views. */
const OFFSCREEN_UPDATE_MS = 500;

/**
 * Pauses store updates for its children while they are outside the window. Don't use it for views that must always
 * react to changes.
 */
export function PauseWhenOffscreen({ children, ...frame }: ViewProps) {
  const view = useRef<ViewInstance>(null);
  const live = useStore();
  const [{ store, setInWindow }] = useState(() => createPausableStore(live));
  useEffect(() => (view.current ? watchVisibility(view.current, setInWindow) : undefined), [setInWindow]);
  return (
    <View {...frame} ref={view} collapsable={false}>
      <Provider store={store}>{children}</Provider>
    </View>
  );
}

/** Functions that update the outdated views outside the window, the longest outdated view first. */
const pendingUpdates = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;

function runNextUpdate(): void {
  const [next] = pendingUpdates;
  next?.();
  if (pendingUpdates.size > 0) return;
  clearInterval(timer);
  timer = undefined;
}

/** Wraps the app's store. Listeners are notified only while the view is visible. */
function createPausableStore(live: Store) {
  const listeners = new Set<() => void>();
  let state = live.getState();
  let isInWindow = true;
  let stop = () => {};

  function notifyListeners() {
    pendingUpdates.delete(notifyListeners);
    state = live.getState();
    for (const listener of [...listeners]) listener();
  }
  function handleStoreChange() {
    if (isInWindow) return notifyListeners();
    pendingUpdates.add(notifyListeners);
    timer ??= setInterval(runNextUpdate, OFFSCREEN_UPDATE_MS);
  }

  const store: Store = {
    ...live,
    getState: () => state,
    subscribe(listener) {
      state = live.getState();
      if (listeners.size === 0) stop = live.subscribe(handleStoreChange);
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
        if (listeners.size > 0) return;
        stop();
        pendingUpdates.delete(notifyListeners);
      };
    },
  };
  function setInWindow(now: boolean) {
    isInWindow = now;
    if (now && pendingUpdates.has(notifyListeners)) notifyListeners();
  }
  return { store, setInWindow };
}
