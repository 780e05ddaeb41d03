import { useState, useSyncExternalStore } from 'react';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { INACTIVE_APP_STATE } from '@/platform/appState/changes';

const getIsActive = () => !(INACTIVE_APP_STATE as readonly string[]).includes(getAppState());

/**
 * The flag, except that a change waits while the app is not in front. It asks the phone itself: the app's own report
 * leaves out the trip through a permission dialog, after which a waiting change has to take effect as well.
 */
export function useWhileActive(flag: boolean): boolean {
  const isActive = useSyncExternalStore(onAppStateChange, getIsActive, getIsActive);
  const [applied, setApplied] = useState(false);
  if (isActive && applied !== flag) setApplied(flag);
  return isActive ? flag : applied;
}
