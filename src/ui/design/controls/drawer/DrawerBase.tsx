import { memo, useCallback } from 'react';
import { lazyView } from '@/ui/design/controls/lazyView';
import { useDialogHide } from './dialogHide';
import type { SheetProps } from './Sheet';

export interface DrawerBaseProps extends SheetProps {
  /** Called when the sheet has closed. */
  onClose?: () => void;
}

/** It brings the gesture and animation libraries. The host shows the dialog when they are there. */
const Sheet = lazyView(() => import('./Sheet'));

/** The bottom sheet of a dialog that the modal host shows. It is open from the start, and its dialog ends with it. */
export const DrawerBase = memo(function DrawerBase({ onClose, ...rest }: DrawerBaseProps) {
  const hide = useDialogHide();
  const onClosed = useCallback(() => {
    onClose?.();
    hide();
  }, [onClose, hide]);
  return <Sheet {...rest} isOpen={true} onClosed={onClosed} />;
});
