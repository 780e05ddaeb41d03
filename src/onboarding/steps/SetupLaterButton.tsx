import { Button } from '@/ui/design/controls/Button';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';

interface Props {
  /** Without one, no appliance has been chosen yet. */
  deviceId?: string;
  disabled?: boolean;
  children: string;
}

/** Offers to set the appliance up another time. A step that goes on by itself takes the question with it. */
export function SetupLaterButton({ deviceId, ...button }: Props) {
  const own = useOwnDialog();
  const ask = () => own(modalPortal.show('SetupLaterDrawer', { deviceId }));
  return <Button {...button} variant="transparent" onPress={ask} />;
}
