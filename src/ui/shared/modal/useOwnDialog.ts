import { useCallback, useEffect, useRef } from 'react';
import { dialogs, type ShownDialog } from './dialogs';

/**
 * For a dialog that makes no sense without the view that opened it: gives it a function that takes what `modalPortal.show`
 * answers. The dialog then goes away with the view.
 */
export function useOwnDialog() {
  const modalId = useRef('');
  useEffect(() => () => dialogs.hide(modalId.current), []);
  return useCallback((dialog: ShownDialog) => {
    modalId.current = dialog.modalID;
    return dialog;
  }, []);
}
