import { useCallback, useEffect, useRef } from 'react';
import { dialogs, type ShownDialog } from './dialogs';

/**
 * Closes a dialog together with the view that opened it. Returns a function that takes the result of
 * `modalPortal.show`. The dialog also closes when `place`, the subject of the dialog, changes or is empty.
 */
export function useCloseDialogWithView(place: boolean | string = true) {
  const modalId = useRef('');
  useEffect(() => (place ? () => dialogs.hide(modalId.current) : undefined), [place]);
  return useCallback((dialog: ShownDialog) => {
    modalId.current = dialog.modalID;
    return dialog;
  }, []);
}
