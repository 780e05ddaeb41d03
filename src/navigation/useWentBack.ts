import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { useAppNavigation } from './useAppNavigation';

const BACK_ACTIONS = ['GO_BACK', 'POP'];

/**
 * Whether the screen closes because somebody goes back. What leads to the tabs may close it too, and so may the phone. The screen
 * stays where `hold` says so, which may ask the person first.
 */
export function useWentBack(hold: () => boolean): RefObject<boolean> {
  const navigation = useAppNavigation();
  const wentBack = useRef(false);
  const isHeld = useEffectEvent(hold);
  useEffect(
    () =>
      navigation.addListener('beforeRemove', (event) => {
        const isBack = BACK_ACTIONS.includes(event.data.action.type);
        // The press may have closed a dialog over the screen, and nothing else.
        if (isBack && !event.defaultPrevented && isHeld()) event.preventDefault();
        wentBack.current = isBack && !event.defaultPrevented;
      }),
    [navigation],
  );
  return wentBack;
}
