import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from './selectors';

/** Until the phone knows that it is online, it counts as offline. */
export const useIsOnline = (): boolean => useAppSelector(isInternetReachableSelector) === true;
