import { useState } from 'react';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import type { SmartBarControlName } from '@/base/catalogue/smartBar';
import { hasCookStartedSelector } from '@/cooking/cooker/setCook/useSentCook';
import { controllerIsDisabled } from '@/cooking/cooker/settings/cookerSettings';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceStateSelector,
  isDeviceRunningSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';

const { DELAY_START, KEEP_WARM, RELEASE_PRESSURE } = OPERATING_STATE;

interface Setting {
  deviceId: string;
  name: SmartBarControlName;
}

/** Whether the running cook has passed the phase to which the setting applies. */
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
 * Closes the dialog when the cooker's cook ends or another one begins, for example from another phone. The user's
 * choice would otherwise change the wrong cook, or nothing.
 * With `setting`, the dialog also closes when the cook has passed the phase to which that setting applies, for example
 * the start delay.
 */
export function useCloseOnCookChange(deviceId = '', setting?: SmartBarControlName): void {
  const running = useAppSelector((state) =>
    hasCookStartedSelector(state, { deviceId })
      ? String(deviceStateSelector(state, { deviceId })?.session_id ?? '')
      : undefined,
  );
  const [cook] = useState(running);
  const isTooLate = useAppSelector(
    (state) => !!setting && isTooLateSelector(state, { deviceId, name: setting }),
  );
  useHideDialogWhen(running !== cook || isTooLate);
}
