import type { Store } from '@reduxjs/toolkit';
import type { RootState } from '@/state/slices';
import type { AppDispatch } from './promiseAction';

export type AppStore<State = RootState> = Omit<Store<State>, 'dispatch'> & {
  dispatch: AppDispatch;
  /** Calls back after every action. `subscribe`, which views use, calls back once for a burst of reports. */
  subscribeToEach: Store<State>['subscribe'];
};

let provided: AppStore | undefined;

/** Sets the store. Only the module that creates the store calls this, because this folder can't import that module. */
export function provideStore(store: AppStore): void {
  provided = store;
}

/** The store, for code outside views and workers. */
export function getStore(): AppStore {
  if (!provided) throw new Error('Store is not initialized');
  return provided;
}
