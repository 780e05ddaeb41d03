import type { InitialState } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { replaceMissingTarget } from '@/app/navigation/missingTarget';
import { getStateFromUrl } from '@/navigation/linkPaths';
import { navigationRef } from '@/navigation/navigationService';
import { openLinkedState } from '@/navigation/openPath';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';
import { linkingOptions } from './linkingOptions';

function getTarget(url: string | undefined): InitialState | undefined {
  const state = url ? getStateFromUrl(url) : undefined;
  return state && replaceMissingTarget(state);
}

const openUrl = (url: string): void => openLinkedState(getTarget(url), navigateToTarget);

/** Opens a link that was found late, unless the user has already opened another screen. */
function openLateUrl(url: string): void {
  if (!navigationRef.canGoBack()) openUrl(url);
}

/**
 * Follows links while the app runs. Returns the screens to start with, null for the default ones, or `undefined` while
 * that is unknown. The navigation library's own linking isn't used, as it receives no links in a browser.
 */
export function useIncomingLinks(): InitialState | null | undefined {
  const [initialState, setInitialState] = useState<InitialState | null>();
  useEffect(() => {
    linkingOptions.getInitialURL(openLateUrl).then((url) => setInitialState(getTarget(url) ?? null));
    return linkingOptions.subscribe(openUrl);
  }, []);
  return initialState;
}
