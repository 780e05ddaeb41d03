import type { Saga } from 'redux-saga';
import { families } from './families';

/** `onMissing` hears of each try that fails. */
export type LoadFamilies = (start: (families: Record<string, Saga>) => void, onMissing: () => void) => void;

/** Hands over all worker families. Phones have them at once. */
export const loadFamilies: LoadFamilies = (start) => start(families);

export const checkFamilies = async (): Promise<void> => {};
