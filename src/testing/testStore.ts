import type { UnknownAction } from '@reduxjs/toolkit';
import type { Saga } from 'redux-saga';
import { onTestFinished, TestRunner } from 'vitest';
import { createStore } from '@/app/store/createStore';
import type { SliceTable, StateOf } from '@/state/access/sliceTable';
import { type AppStore, provideStore } from '@/state/access/store';
import { slices as appSlices } from '@/state/slices';
import { TooltipIdEnum } from '@/state/tooltip/actions';

/**
 * State with which tests start: all hints were read. Otherwise hints would cover what a test presses. Tests of hints
 * pass `Tooltip: {}`.
 */
const usual: Record<string, object> = { Tooltip: { shownTooltipIds: Object.values(TooltipIdEnum) } };

interface Options<Table extends SliceTable> {
  /** Root sagas to run. If one fails, the test fails. */
  families?: Saga[];
  /** Replaces single fields of the slices' initial state. */
  state?: { [Key in keyof Table]?: Partial<StateOf<Table>[Key]> };
  /** Replaces the app's slice table. */
  slices?: Table;
}

/**
 * Starts the app's store with its real reducers and middleware. `actions` lists all dispatched actions in order. Views
 * receive reports with the next frame.
 */
export function startTestStore<Table extends SliceTable = typeof appSlices>(options: Options<Table> = {}) {
  const { families = [], state = {}, slices = appSlices as unknown as Table } = options;
  const preloadedState = Object.fromEntries(
    Object.entries(slices).map(([key, { reducer }]) => {
      const initial = reducer(undefined, { type: 'test/INITIAL' });
      const changes = (state as Record<string, object | undefined>)[key] ?? usual[key];
      return [key, changes ? { ...initial, ...changes } : initial];
    }),
  ) as StateOf<Table>;

  const actions: UnknownAction[] = [];
  const { store, run } = createStore<StateOf<Table>>(slices, {
    preloadedState,
    observer: () => (next) => (action) => {
      actions.push(action as UnknownAction);
      return next(action);
    },
    batching: { type: 'raf' },
  });
  provideStore(store as unknown as AppStore);

  const tasks = families.map((family) => run(family));
  // Makes a failed saga cause an unhandled rejection, which Vitest reports.
  for (const task of tasks) task.toPromise();

  function stop(): void {
    for (const task of tasks) task.cancel();
  }
  if (TestRunner.getCurrentTest()) onTestFinished(stop);

  return { store, run, dispatch: store.dispatch, getState: store.getState, actions, stop };
}
