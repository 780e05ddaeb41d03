import { useState } from 'react';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import type { SmartBarControlName } from '@/base/catalogue/smartBar';
import { hasBegunSelector } from '@/cooking/cooker/setCook/useSentCook';
import { controllerIsDisabled } from '@/cooking/cooker/settings/cookerSettings';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceStateSelector,
  isDeviceRunningSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { useHideWhen } from '@/ui/design/controls/drawer/dialogHide';

const { DELAY_START, KEEP_WARM, RELEASE_PRESSURE } = OPERATING_STATE;

interface Setting {
  deviceId: string;
  name: SmartBarControlName;
}

/** Whether the running cook is past the part in which the setting counts. */
function isTooLateSelector(state: RootState, { deviceId, name }: Setting): boolean {
  if (!isDeviceRunningSelector(state, { deviceId })) return false;
  const operatingState = operatingStateSelector(state, { deviceId });
  const status = {
    isRunning: true,
    isDelay: operatingState === DELAY_START,
    isKeepWarm: operatingState === KEEP_WARM,
  };
  return (
    operatingState === RELEASE_PRESSURE ||
    controllerIsDisabled({ controllerName: name, isEditable: true, status })
  );
}

/**
 * Closes the dialog when the cooker's cook ends or another one begins, as from another phone: what is chosen for the one would
 * change the other, or only seem to. The dialog of a `setting` also goes once the cook is past it: a person who sets a longer
 * delay then would believe that the pot waits.
 */
export function useHideWithCook(deviceId = '', setting?: SmartBarControlName): void {
  const running = useAppSelector((state) =>
    hasBegunSelector(state, { deviceId })
      ? String(deviceStateSelector(state, { deviceId })?.session_id ?? '')
      : undefined,
  );
  const [cook] = useState(running);
  const isTooLate = useAppSelector(
    (state) => !!setting && isTooLateSelector(state, { deviceId, name: setting }),
  );
  useHideWhen(running !== cook || isTooLate);
}
