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
  // Of a screen's listeners the latest hears: one that is drawn anew must not come before what has opened in it.
  useFocusEffect(
    useCallback(
      () => (active ? onBackButton(hasHandler ? () => handle() : undefined) : undefined),
      [active, hasHandler],
    ),
  );
}
