import type { InitialState } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { replaceMissingTarget } from '@/app/navigation/missingTarget';
import { getStateFromUrl } from '@/navigation/linkPaths';
import { navigationRef } from '@/navigation/navigationService';
import { openLinkedState } from '@/navigation/openPath';
import { lead } from '@/ui/shared/lead';
import { linkingOptions } from './linkingOptions';

function getTarget(url: string | undefined): InitialState | undefined {
  const state = url ? getStateFromUrl(url) : undefined;
  return state && replaceMissingTarget(state);
}

const openUrl = (url: string): void => openLinkedState(getTarget(url), lead);

/** A person who has gone somewhere meanwhile is not taken away from there. */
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
