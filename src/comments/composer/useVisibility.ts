import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { onAppStateChange } from '@/platform/appState';

interface VisibilityListeners {
  /**
   * Called when another screen or app opens over the view, and when the view closes. Store unfinished input here, and
   * not only when the view closes:
   * - The phone may close an app in the background without notice.
   * - When the user signs out, their ID is gone before the view closes.
   */
  onLeave: () => void;
  /**
   * Called each time the view's screen gets the focus, including the first time. Read stored input again here: the user
   * may have changed it in a second copy of the same page.
   */
  onReturn: () => void;
}

/**
 * Calls the listeners when the view is hidden or visible again. Returns a function that checks whether it is visible.
 */
export function useVisibility({ onLeave, onReturn }: VisibilityListeners): () => boolean {
  const screen = useContext(NavigationContext);
  const callOnLeave = useEffectEvent(onLeave);
  const callOnReturn = useEffectEvent(onReturn);
  // False while another page is open above, so that `onLeave` isn't called a second time.
  const isSeen = useRef(false);
  useEffect(() => {
    isSeen.current = screen?.isFocused() ?? true;
    const leave = () => {
      if (isSeen.current) callOnLeave();
      isSeen.current = false;
    };
    const stops = [
      screen?.addListener('blur', leave),
      screen?.addListener('focus', () => {
        isSeen.current = true;
        callOnReturn();
      }),
      onAppStateChange((state) => {
        if (state !== 'background' || !isSeen.current) return;
        callOnLeave();
        // Call `onReturn` here, because the screen gets no focus event when the app returns from the background.
        callOnReturn();
      }),
    ];
    return () => {
      for (const stop of stops) stop?.();
      leave();
    };
  }, [screen]);
  return () => isSeen.current;
}
