import { useFocusEffect, useIsFocused } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { whenIdle } from '@/base/whenIdle';
import { ACTIVE_APP_STATE, INACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { useActiveCookDtInterval } from './useActiveCookDtInterval';

/** Lets the hub report quickly for as long as somebody looks at the screen. */
export function useLiveReports(screen: Parameters<typeof useActiveCookDtInterval>[0]): void {
  const { handleFocusDtInterval: show, handleUnFocusDtInterval: hide } = useActiveCookDtInterval(screen);
  const isFocused = useIsFocused();
  const stay = useRef<() => void>(undefined);
  useFocusEffect(
    useCallback(() => {
      stay.current?.();
      const callOff = whenIdle(show);
      return () => {
        callOff();
        // The next screen may want the same hub fast, which then hears of neither.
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
