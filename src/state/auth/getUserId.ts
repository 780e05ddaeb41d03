import { getStore } from '@/state/access/store';
import { userIdSelector } from './selectors';

/**
 * Returns the signed-in user's id, or undefined. Call it again after waiting for something: another user may have
 * signed in.
 */
export const getUserId = (): string | undefined => userIdSelector(getStore().getState());
