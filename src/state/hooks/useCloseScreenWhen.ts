import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceSelector } from '@/state/device/selectors';

/**
 * Closes a page about an appliance once, as soon as `isOver` is true. Waits until the page is in front, so that it
 * doesn't close a later screen.
 */
export function useCloseScreenWhen(isOver: boolean, popToTop: boolean | undefined): void {
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const leave = useEffectEvent(() => {
    if (popToTop || !navigation.canGoBack()) resetRoot({ index: 0, routes: [{ name: SCREENS.MAIN }] });
    else navigation.goBack();
  });
  const shouldClose = isOver && isFocused;
  useEffect(() => {
    if (!shouldClose) return;
    const timer = setTimeout(leave);
    return () => clearTimeout(timer);
  }, [shouldClose]);
}

/**
 * How long to wait for the list of appliances, in ms. After a sign-in or an invitation, a deep link may open an
 * appliance's page before the list has arrived.
 */
const LIST_MS = 10_000;

/**
 * Closes a page about an appliance when the appliance disappears, for example because its owner no longer shares it.
 * Also closes the page if a deep link opened it for an appliance that the user doesn't have.
 */
export function useCloseScreenWithAppliance(deviceId: string): void {
  const hasAppliance = useAppSelector((state) => Boolean(deviceSelector(state, { deviceId })));
  const [isAwaited, setAwaited] = useState(!hasAppliance);
  if (hasAppliance && isAwaited) setAwaited(false);
  useEffect(() => {
    if (!isAwaited) return;
    const timer = setTimeout(setAwaited, LIST_MS, false);
    return () => clearTimeout(timer);
  }, [isAwaited]);
  useCloseScreenWhen(!hasAppliance && !isAwaited, false);
}
