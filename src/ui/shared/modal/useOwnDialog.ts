import { useCallback, useEffect, useRef } from 'react';
import { dialogs, type ShownDialog } from './dialogs';

/**
 * For a dialog that makes no sense without the view that opened it: gives it a function that takes what `modalPortal.show`
 * answers. The dialog then goes away with the view, or as soon as it `isInPlace` no more.
 */
export function useOwnDialog(isInPlace = true) {
  const modalId = useRef('');
  useEffect(() => (isInPlace ? () => dialogs.hide(modalId.current) : undefined), [isInPlace]);
  return useCallback((dialog: ShownDialog) => {
    modalId.current = dialog.modalID;
    return dialog;
  }, []);
}
