import { useSyncExternalStore } from 'react';
import { INACTIVE_APP_STATE } from './changes';
import { getAppState, onAppStateChange } from './index';

const getIsActive = () => !(INACTIVE_APP_STATE as readonly string[]).includes(getAppState());

/** Whether the app is in front. It asks the phone itself: the app's own report leaves out the trip through a permission dialog. */
export const useIsActive = (): boolean => useSyncExternalStore(onAppStateChange, getIsActive, getIsActive);
