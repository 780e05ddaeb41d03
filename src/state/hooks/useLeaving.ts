import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceSelector } from '@/state/device/selectors';

/** Leaves a page about an appliance that is no longer the user's, once, and not from under a later screen. */
export function useLeaving(isOver: boolean, popToTop: boolean | undefined): void {
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const leave = useEffectEvent(() => {
    if (popToTop || !navigation.canGoBack()) resetRoot({ index: 0, routes: [{ name: SCREENS.MAIN }] });
    else navigation.goBack();
  });
  const isDue = isOver && isFocused;
  useEffect(() => {
    if (!isDue) return;
    const timer = setTimeout(leave);
    return () => clearTimeout(timer);
  }, [isDue]);
}

/** After a sign-in, or with an invitation, the list of appliances may come a moment after the link to one of them. */
const LIST_MS = 10_000;

/**
 * Closes a page about an appliance that goes meanwhile, as when its owner doesn't share it any more, and one that a link has
 * opened for an appliance which isn't the user's.
 */
export function useLeavingWithAppliance(deviceId: string): void {
  const isThere = useAppSelector((state) => Boolean(deviceSelector(state, { deviceId })));
  const [isAwaited, setAwaited] = useState(!isThere);
  if (isThere && isAwaited) setAwaited(false);
  useEffect(() => {
    if (!isAwaited) return;
    const timer = setTimeout(setAwaited, LIST_MS, false);
    return () => clearTimeout(timer);
  }, [isAwaited]);
  useLeaving(!isThere && !isAwaited, false);
}
