import { type RefObject, useEffect, useRef } from 'react';
import { useAppNavigation } from './useAppNavigation';

const BACK_ACTIONS = ['GO_BACK', 'POP'];

/** Whether the screen closes because somebody goes back. What leads to the tabs may close it too, and so may the phone. */
export function useWentBack(): RefObject<boolean> {
  const navigation = useAppNavigation();
  const wentBack = useRef(false);
  useEffect(
    () =>
      navigation.addListener('beforeRemove', ({ data }) => {
        wentBack.current = BACK_ACTIONS.includes(data.action.type);
      }),
    [navigation],
  );
  return wentBack;
}
