import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { toEndDrawer } from './useEndConfirmation';
import { useEndCook } from './useEndCook';

/** Asks the user to end the current cook of an appliance or a probe, so that another one can start. */
export function EndCookDrawer(props: DialogProps['EndCookDrawer']) {
  const { end, ...question } = useEndCook(props);
  return <InfoDrawer {...toEndDrawer(question, end)} />;
}
