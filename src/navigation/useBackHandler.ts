import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';
import { onBackButton } from '@/platform/backButton';

/**
 * While `active`, the phone's back button calls `handler` on the screen that holds this, in place of going back. Without
 * one it does nothing.
 */
export function useBackHandler(active: boolean, handler?: () => void): void {
  const hasHandler = handler !== undefined;
  const handle = useEffectEvent(() => handler?.());
  // The latest listener is the one that hears: a screen that is drawn anew must not come before a dialog that lies over it.
  useFocusEffect(
    useCallback(
      () => (active ? onBackButton(hasHandler ? () => handle() : undefined) : undefined),
      [active, hasHandler],
    ),
  );
}
