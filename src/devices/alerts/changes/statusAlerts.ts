import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import type { DeviceStatus } from '@/state/device/types';

/** An alert to show, or to remove because its reason is gone. */
interface StatusAlert {
  code: string;
  removeFlag?: boolean;
}

/**
 * Compares two status reports of a cooker and returns the alerts that follow. An error comes before all warnings, and
 * isn't removed until the user has read it.
 */
export function getStatusAlerts(next: DeviceStatus, previous: DeviceStatus): StatusAlert[] {
  const { operating_error: error, operating_warning: warning } = next;
  const { operating_error: lastError, operating_warning: lastWarning } = previous;
  if (error && lastError !== undefined) return error === lastError ? [] : [{ code: `oe_${error}` }];
  if (warning === undefined || lastWarning === undefined || warning === lastWarning) return [];
  if (warning !== OPERATING_WARNING.NONE) return [{ code: `ow_${warning}` }];
  const over = [lastWarning];
  // A lid that is locked now is also on the cooker, so remove the alert about a missing lid, too.
  if (lastWarning === OPERATING_WARNING.LID_NOT_LOCKED) over.push(OPERATING_WARNING.LID_OFF);
  return over.map((number) => ({ code: `ow_${number}`, removeFlag: true }));
}
