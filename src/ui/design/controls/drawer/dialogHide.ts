import { createContext, useContext, useEffect, useEffectEvent, useRef } from 'react';
import { closeByHand } from '@/ui/design/controls/presses';

/**
 * Closes the dialog that holds the view, and does nothing where none does. The modal host provides it around each
 * dialog that it shows; it may be called more than once.
 */
export const DialogHideContext = createContext<() => void>(() => undefined);

export const useDialogHide = (): (() => void) => useContext(DialogHideContext);

/** Closes the dialog once what it asks is over: somebody has answered it elsewhere, or taken it back. */
export function useHideWhen(isOver: boolean): void {
  const hide = useDialogHide();
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);
}

/**
 * For the sheet of a dialog: answers what to call once it has gone down, which ends the dialog. The owner's `onClosed`
 * is called once in any case, also where other code closes the dialog and the sheet never moves.
 */
export function useDialogEnd(onClosed?: () => void): () => void {
  const hide = useDialogHide();
  const isTold = useRef(false);
  const tell = () => {
    if (isTold.current) return;
    isTold.current = true;
    onClosed?.();
  };
  const tellAtLast = useEffectEvent(tell);
  useEffect(() => () => tellAtLast(), []);
  return () => {
    tell();
    closeByHand(hide);
  };
}
