import type { Saga } from 'redux-saga';
import { families } from './families';

/** Loads the workers and passes them to `start`. Calls `onMissing` after each failed attempt. */
export type LoadWorkers = (start: (families: Record<string, Saga>) => void, onMissing: () => void) => void;

/** Starts the workers at once. On phones they are part of the app, so nothing has to be loaded. */
export const loadWorkers: LoadWorkers = (start) => start(families);

export const ensureWorkersLoaded = async (): Promise<void> => {};
