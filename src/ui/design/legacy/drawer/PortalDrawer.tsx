import { memo } from 'react';
import { useDialogEnd } from '@/ui/design/controls/drawer/dialogHide';
import DrawerPanel, { type DrawerPanelProps } from './DrawerPanel';

/** The older drawer for a dialog that `ModalHost` shows. When the sheet has closed, the dialog ends. */
export const PortalDrawer = memo(function PortalDrawer(props: Omit<DrawerPanelProps, 'isOpen'>) {
  const onClosed = useDialogEnd(props.onClosed);
  return <DrawerPanel {...props} isOpen={true} onClosed={onClosed} />;
});
