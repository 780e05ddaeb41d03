import { getStore } from '@/state/access/store';
import { userIdSelector } from './selectors';

/** Who is signed in now; nobody's is missing. After a wait it may be somebody else. */
export const getUserId = (): string | undefined => userIdSelector(getStore().getState());
