import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useEndCook } from './useEndCook';
import { toEndDrawer } from './useEndQuestion';

/** Asks before the cook of an appliance or a probe makes way for another one. */
export function EndCookDrawer(props: DialogProps['EndCookDrawer']) {
  const { end, ...question } = useEndCook(props);
  return <InfoDrawer {...toEndDrawer(question, end)} />;
}
