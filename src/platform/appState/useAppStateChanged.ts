import { type DependencyList, useEffect, useState } from 'react';
import { systemLog } from '@/base/log';
import { type AppStateChange, createAppStateTracker } from './changes';
import { getAppState, onAppStateChange } from './index';
import type { AppState } from './types';

let isPermissionDialog: (state: AppState) => boolean = () => false;

/**
 * Sets the function that detects permission dialogs. It is passed in when the app starts, because it reads the app's
 * state.
 */
export function providePermissionDialogCheck(check: (state: AppState) => boolean): void {
  isPermissionDialog = check;
}

/**
 * Calls `callback` when the app leaves the foreground or returns to it. Permission dialogs don't count. A new callback
 * is only used after one of the dependencies has changed.
 */
export function useAppStateChanged(
  callback: (change: AppStateChange) => void,
  dependencies: DependencyList = [],
): void {
  const [track] = useState(() => createAppStateTracker(getAppState()));

  useEffect(
    () =>
      onAppStateChange((state) => {
        const isDialog = isPermissionDialog(state);
        const change = track({ state, isDialog, now: Date.now() });
        if (change) callback(change);
        if (!isDialog) systemLog.info('AppState', state);
      }),
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller passes the dependencies
    dependencies,
  );
}
