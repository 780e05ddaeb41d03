import { memo } from 'react';
import { useDialogEnd } from '@/ui/design/controls/drawer/dialogHide';
import DrawerPanel, { type DrawerPanelProps } from './DrawerPanel';

/** The older drawer of a dialog that the modal host shows. The dialog ends when its sheet has closed. */
export const PortalDrawer = memo(function PortalDrawer(props: Omit<DrawerPanelProps, 'isOpen'>) {
  const onClosed = useDialogEnd(props.onClosed);
  return <DrawerPanel {...props} isOpen={true} onClosed={onClosed} />;
});
