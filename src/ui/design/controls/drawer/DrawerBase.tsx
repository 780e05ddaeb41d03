import { memo } from 'react';
import { useDialogEnd } from './dialogHide';
import { LazySheet } from './lazySheet';
import type { SheetProps } from './Sheet';

export interface DrawerBaseProps extends SheetProps {
  /** Called once when the drawer has closed, no matter whether the user or code closed it. */
  onClose?: () => void;
  /** Called only when the user has closed the drawer, not when a button or other code did. */
  onDismiss?: () => void;
}

/** The drawer of a dialog that `ModalHost` shows. It opens immediately. When it has closed, the dialog ends. */
export const DrawerBase = memo(function DrawerBase({ onClose, onDismiss, ...rest }: DrawerBaseProps) {
  const end = useDialogEnd(onClose);
  const onClosed = () => {
    onDismiss?.();
    end();
  };
  return <LazySheet {...rest} isOpen={true} onClosed={onClosed} />;
});
