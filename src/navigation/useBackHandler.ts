import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';
import { onBackButton } from '@/platform/backButton';

/**
 * While `active` is true and this screen is the current one, the phone's back button calls `handler` instead of going
 * back. Without a handler the button does nothing.
 */
export function useBackHandler(active: boolean, handler?: () => void): void {
  const hasHandler = handler !== undefined;
  const handle = useEffectEvent(() => handler?.());
  // Don't register the listener again on each render. The most recent listener handles the button, so this one would
  // get priority over a dialog that has opened since.
  useFocusEffect(
    useCallback(
      () => (active ? onBackButton(hasHandler ? () => handle() : undefined) : undefined),
      [active, hasHandler],
    ),
  );
}
