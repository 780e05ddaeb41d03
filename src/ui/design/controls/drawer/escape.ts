import { createContext, type RefObject, useContext, useEffect, useEffectEvent } from 'react';
import { BackLayer } from '@/platform/backButton/types';

/** Of what opens over the views around it. */
export const BackLayerContext = createContext<BackLayer>(BackLayer.Drawer);

/** Of the dialog around a view: what Escape and the screen readers' gesture for it do in place of the back button. */
export const EscapeContext = createContext<RefObject<(() => void) | undefined>>({ current: undefined });

/** For the sheet of a dialog: people who can't pull it down close it so. */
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
