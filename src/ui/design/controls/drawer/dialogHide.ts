import { createContext, useContext, useEffect, useEffectEvent, useRef } from 'react';
import { closeByUser } from '@/ui/design/controls/presses';

/**
 * Function that closes the dialog around a view. `ModalHost` provides it for each dialog. It can be called repeatedly,
 * and does nothing outside of a dialog.
 */
export const DialogHideContext = createContext<() => void>(() => undefined);

export const useDialogHide = (): (() => void) => useContext(DialogHideContext);

/**
 * Closes the dialog around this view when `isOver` becomes true, for example because its question was answered
 * elsewhere.
 */
export function useHideDialogWhen(isOver: boolean): void {
  const hide = useDialogHide();
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);
}

/**
 * Returns a function that ends the dialog. Call it when the dialog's sheet has closed. `onClosed` is called exactly
 * once, even if other code closes the dialog without moving the sheet.
 */
export function useDialogEnd(onClosed?: () => void): () => void {
  const hide = useDialogHide();
  const isReported = useRef(false);
  const reportClosed = () => {
    if (isReported.current) return;
    isReported.current = true;
    onClosed?.();
  };
  const reportOnUnmount = useEffectEvent(reportClosed);
  useEffect(() => () => reportOnUnmount(), []);
  return () => {
    reportClosed();
    closeByUser(hide);
  };
}
