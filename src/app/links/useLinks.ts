import { getActionFromState, type InitialState } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { navigationLog } from '@/base/log';
import { getStateFromUrl } from '@/navigation/linkPaths';
import { navigationRef } from '@/navigation/navigationService';
import { linkingOptions } from './linkingOptions';

function openUrl(url: string): void {
  const state = getStateFromUrl(url);
  const action = state && getActionFromState(state, linkingOptions.config);
  if (action && navigationRef.isReady()) navigationRef.dispatch(action);
  else navigationLog.info('Link ignored');
}

/**
 * Follows links while the app runs, and answers the screens to start with: `undefined` until that is known, null for
 * the usual start. The navigation library's own linking hears of no links in a browser.
 */
export function useLinks(): InitialState | null | undefined {
  const [initialState, setInitialState] = useState<InitialState | null>();
  useEffect(() => {
    linkingOptions.getInitialURL().then((url) => setInitialState((url && getStateFromUrl(url)) || null));
    return linkingOptions.subscribe(openUrl);
  }, []);
  return initialState;
}
