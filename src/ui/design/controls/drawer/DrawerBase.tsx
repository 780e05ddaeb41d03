import { memo } from 'react';
import { lazyView } from '@/ui/design/controls/lazyView';
import { useDialogEnd } from './dialogHide';
import type { SheetProps } from './Sheet';

export interface DrawerBaseProps extends SheetProps {
  /** Called once when the drawer has closed, whoever closed it. */
  onClose?: () => void;
}

/** It brings the gesture and animation libraries. The host shows the dialog when they are there. */
const Sheet = lazyView(() => import('./Sheet'));

/** The bottom sheet of a dialog that the modal host shows. It is open from the start, and its dialog ends with it. */
export const DrawerBase = memo(function DrawerBase({ onClose, ...rest }: DrawerBaseProps) {
  return <Sheet {...rest} isOpen={true} onClosed={useDialogEnd(onClose)} />;
});
