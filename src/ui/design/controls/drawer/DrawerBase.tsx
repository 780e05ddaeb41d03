import { memo } from 'react';
import { useDialogEnd } from './dialogHide';
import { LateSheet } from './lateSheet';
import type { SheetProps } from './Sheet';

export interface DrawerBaseProps extends SheetProps {
  /** Called once when the drawer has closed, be it by the person or by code. */
  onClose?: () => void;
  /** Called when the user has pushed the drawer down, and not when a button or other code closes it. */
  onDismiss?: () => void;
}

/** The bottom sheet of a dialog that the modal host shows. It is open from the start, and its dialog ends with it. */
export const DrawerBase = memo(function DrawerBase({ onClose, onDismiss, ...rest }: DrawerBaseProps) {
  const end = useDialogEnd(onClose);
  const onClosed = () => {
    onDismiss?.();
    end();
  };
  return <LateSheet {...rest} isOpen={true} onClosed={onClosed} />;
});
