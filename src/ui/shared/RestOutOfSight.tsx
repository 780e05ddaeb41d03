import type { Store } from '@reduxjs/toolkit';
import { useRef, useState } from 'react';
import { Dimensions, View, type ViewInstance, type ViewProps } from 'react-native';
import { Provider, useStore } from 'react-redux';

/** Screen readers also read what lies outside of the window. */
const LONGEST_REST_MS = 10_000;
const LOOK_MS = 500;

/**
 * Live views that show nothing anybody sees: they hear of changes when they come into sight. What must go on in any case
 * doesn't belong in here.
 */
export function RestOutOfSight({ children, ...frame }: ViewProps) {
  const view = useRef<ViewInstance>(null);
  const live = useStore();
  const [store] = useState(() => createRestingStore(live, () => isInSight(view.current)));
  return (
    <View {...frame} ref={view} collapsable={false}>
      <Provider store={store}>{children}</Provider>
    </View>
  );
}

function isInSight(view: ViewInstance | null): boolean {
  if (!view) return true;
  const { top, bottom } = view.getBoundingClientRect();
  return bottom > 0 && top < Dimensions.get('window').height;
}

/** The app's store, whose news wait while nobody would see them. */
function createRestingStore(store: Store, canSee: () => boolean): Store {
  let state = store.getState();
  let toldAt = Date.now();
  let seenAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** There are many news a second, and measuring a view costs something. */
  function isSeen(now: number): boolean {
    if (now - seenAt >= LOOK_MS && canSee()) seenAt = now;
    return now - seenAt < LOOK_MS;
  }

  return {
    ...store,
    getState: () => state,
    subscribe(listener) {
      state = store.getState();
      function tell() {
        timer = undefined;
        const now = Date.now();
        if (isSeen(now) || now - toldAt >= LONGEST_REST_MS) {
          state = store.getState();
          toldAt = now;
          listener();
        } else timer = setTimeout(tell, LOOK_MS);
      }
      const stop = store.subscribe(() => {
        if (!timer) tell();
      });
      return () => {
        clearTimeout(timer);
        timer = undefined;
        stop();
      };
    },
  };
}
