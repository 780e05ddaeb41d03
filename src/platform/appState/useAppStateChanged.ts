import { type DependencyList, useEffect, useState } from 'react';
import { systemLog } from '@/base/log';
import { type AppStateChange, createAppStateTracker } from './changes';
import { getAppState, onAppStateChange } from './index';
import type { AppState } from './types';

let isPermissionDialog: (state: AppState) => boolean = () => false;

/** The state remembers when the app last asked for a permission; start-up hands down how to ask it. */
export function providePermissionDialogCheck(check: (state: AppState) => boolean): void {
  isPermissionDialog = check;
}

/**
 * Calls back when the app leaves or comes back to the foreground, though not for a permission dialog. The callback is
 * the one of the drawing in which a dependency last changed.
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
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller names them
    dependencies,
  );
}
