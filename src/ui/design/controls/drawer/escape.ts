import { createContext, type RefObject, useContext, useEffect, useEffectEvent } from 'react';
import { BackLayer } from '@/platform/backButton/types';

/** Layer in which the dialogs around a view listen for the back button. */
export const BackLayerContext = createContext<BackLayer>(BackLayer.Drawer);

/**
 * Function that the Escape key and the screen readers' escape gesture call in the dialog around a view. Undefined if
 * they act like the back button.
 */
export const EscapeContext = createContext<RefObject<(() => void) | undefined>>({ current: undefined });

/**
 * Lets the Escape key and the screen readers' escape gesture close the sheet of a dialog, for users who can't drag it.
 */
export function useEscape(canClose: boolean, close: () => void): void {
  const ofDialog = useContext(EscapeContext);
  const leave = useEffectEvent(close);
  useEffect(() => {
    if (!canClose) return;
    ofDialog.current = () => leave();
    return () => {
      ofDialog.current = undefined;
    };
  }, [canClose, ofDialog]);
}
