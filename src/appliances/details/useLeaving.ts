import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/** Leaves the details of an appliance that is no longer the user's, once, and not from under a later screen. */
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
