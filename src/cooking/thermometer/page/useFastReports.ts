import { useFocusEffect, useIsFocused } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { whenIdle } from '@/base/whenIdle';
import { ACTIVE_APP_STATE, INACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { useActiveCookDtInterval } from './useActiveCookDtInterval';

/** Makes the hub report more often while the user looks at the screen. */
export function useFastReports(screen: Parameters<typeof useActiveCookDtInterval>[0]): void {
  const { handleFocusDtInterval: show, handleUnFocusDtInterval: hide } = useActiveCookDtInterval(screen);
  const isFocused = useIsFocused();
  const stay = useRef<() => void>(undefined);
  useFocusEffect(
    useCallback(() => {
      stay.current?.();
      const cancelShow = whenIdle(show);
      return () => {
        cancelShow();
        // Wait before slowing the hub down. If the next screen also needs fast reports, no command is sent.
        stay.current = whenIdle(hide);
      };
    }, [show, hide]),
  );
  useAppStateChanged(
    (change) => {
      if (!isFocused) return;
      if (ACTIVE_APP_STATE.includes(change)) show();
      else if (INACTIVE_APP_STATE.includes(change)) hide();
    },
    [isFocused],
  );
}
