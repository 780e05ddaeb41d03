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
  let timer: ReturnType<typeof setTimeout> | undefined;

  return {
    ...store,
    getState: () => state,
    subscribe(listener) {
      state = store.getState();
      function tell() {
        clearTimeout(timer);
        timer = undefined;
        if (canSee() || Date.now() - toldAt >= LONGEST_REST_MS) {
          state = store.getState();
          toldAt = Date.now();
          listener();
        } else timer = setTimeout(tell, LOOK_MS);
      }
      const stop = store.subscribe(tell);
      return () => {
        clearTimeout(timer);
        stop();
      };
    },
  };
}
