import { Button } from '@/ui/design/controls/Button';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';

interface Props {
  /** Undefined if no appliance has been chosen yet. */
  deviceId?: string;
  disabled?: boolean;
  children: string;
}

/**
 * Offers to set up the appliance later, and asks for confirmation. The question closes if the step continues
 * automatically.
 */
export function SetupLaterButton({ deviceId, ...button }: Props) {
  const closeWithView = useCloseDialogWithView();
  const openDrawer = () => closeWithView(modalPortal.show('SetupLaterDrawer', { deviceId }));
  return <Button {...button} variant="transparent" onPress={openDrawer} />;
}
