import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import type { DeviceStatus } from '@/state/device/types';

/** An alert to show, or to take back because its reason is gone. */
interface StatusAlert {
  code: string;
  removeFlag?: boolean;
}

/**
 * What a cooker's new status says that the last one didn't. An error outshines every warning, and stays until somebody
 * has read it.
 */
export function getStatusAlerts(next: DeviceStatus, previous: DeviceStatus): StatusAlert[] {
  const { operating_error: error, operating_warning: warning } = next;
  const { operating_error: lastError, operating_warning: lastWarning } = previous;
  if (error && lastError !== undefined) return error === lastError ? [] : [{ code: `oe_${error}` }];
  if (warning === undefined || lastWarning === undefined || warning === lastWarning) return [];
  if (warning !== OPERATING_WARNING.NONE) return [{ code: `ow_${warning}` }];
  const over = [lastWarning];
  // The person who has locked the lid has also put it on.
  if (lastWarning === OPERATING_WARNING.LID_NOT_LOCKED) over.push(OPERATING_WARNING.LID_OFF);
  return over.map((number) => ({ code: `ow_${number}`, removeFlag: true }));
}
