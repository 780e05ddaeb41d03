import { useSyncExternalStore } from 'react';
import { INACTIVE_APP_STATE } from './changes';
import { getAppState, onAppStateChange } from './index';

const getIsActive = () => !(INACTIVE_APP_STATE as readonly string[]).includes(getAppState());

/**
 * Whether the app is in the foreground. Reads the phone's own state, because `useAppStateChanged` leaves out permission
 * dialogs.
 */
export const useIsAppActive = (): boolean => useSyncExternalStore(onAppStateChange, getIsActive, getIsActive);
