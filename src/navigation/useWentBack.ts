import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { useAppNavigation } from './useAppNavigation';

const BACK_ACTIONS = ['GO_BACK', 'POP'];

/**
 * Returns a ref that is true if the screen closes because the user goes back, and false if other navigation closes it,
 * such as a return to the tabs. If `hold` returns true, going back doesn't close the screen, for example to ask the
 * user first.
 */
export function useWentBack(hold: () => boolean): RefObject<boolean> {
  const navigation = useAppNavigation();
  const wentBack = useRef(false);
  const isBackBlocked = useEffectEvent(hold);
  useEffect(
    () =>
      navigation.addListener('beforeRemove', (event) => {
        const isBack = BACK_ACTIONS.includes(event.data.action.type);
        // If `defaultPrevented` is true, the press only closed a dialog above the screen.
        if (isBack && !event.defaultPrevented && isBackBlocked()) event.preventDefault();
        wentBack.current = isBack && !event.defaultPrevented;
      }),
    [navigation],
  );
  return wentBack;
}
