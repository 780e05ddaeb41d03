import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from './selectors';

/** Whether the phone is online. False until this is known. */
export const useIsOnline = (): boolean => useAppSelector(isInternetReachableSelector) === true;
