import { useCallback, useEffect, useRef } from 'react';
import { dialogs, type ShownDialog } from './dialogs';

/**
 * For a dialog that makes no sense without the view that opened it: gives it a function that takes what `modalPortal.show`
 * answers. The dialog then goes away with the view, or as soon as its `place` there is another or none: what it is about.
 */
export function useOwnDialog(place: boolean | string = true) {
  const modalId = useRef('');
  useEffect(() => (place ? () => dialogs.hide(modalId.current) : undefined), [place]);
  return useCallback((dialog: ShownDialog) => {
    modalId.current = dialog.modalID;
    return dialog;
  }, []);
}
