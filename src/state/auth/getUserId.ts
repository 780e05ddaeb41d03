import { getStore } from '@/state/access/store';
import { userIdSelector } from './selectors';

/** The id of the person who is signed in now; missing while nobody is. After a wait it may be another account's. */
export const getUserId = (): string | undefined => userIdSelector(getStore().getState());
