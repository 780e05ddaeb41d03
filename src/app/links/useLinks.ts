import { getActionFromState, type InitialState } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { replaceMissingTarget } from '@/app/navigation/missingTarget';
import { navigationLog } from '@/base/log';
import { getStateFromUrl } from '@/navigation/linkPaths';
import { navigateAction, type Params } from '@/navigation/navigateAction';
import { navigationRef } from '@/navigation/navigationService';
import { linkingOptions } from './linkingOptions';

function getTarget(url: string | undefined): InitialState | undefined {
  const state = url ? getStateFromUrl(url) : undefined;
  return state && replaceMissingTarget(state);
}

function openUrl(url: string): void {
  const state = getTarget(url);
  const action = state && getActionFromState(state, linkingOptions.config);
  if (action?.type !== 'NAVIGATE' || !navigationRef.isReady()) {
    navigationLog.info('Link ignored');
    return;
  }
  const { name, params } = action.payload as { name: string; params?: Params };
  navigationRef.dispatch(navigateAction(name, params));
}

/** Who has gone somewhere meanwhile is not taken away from there. */
function openLate(url: string): void {
  if (!navigationRef.canGoBack()) openUrl(url);
}

/**
 * Follows links while the app runs, and answers the screens to start with: `undefined` until that is known, null for
 * the usual start. The navigation library's own linking hears of no links in a browser.
 */
export function useLinks(): InitialState | null | undefined {
  const [initialState, setInitialState] = useState<InitialState | null>();
  useEffect(() => {
    linkingOptions.getInitialURL(openLate).then((url) => setInitialState(getTarget(url) ?? null));
    return linkingOptions.subscribe(openUrl);
  }, []);
  return initialState;
}
