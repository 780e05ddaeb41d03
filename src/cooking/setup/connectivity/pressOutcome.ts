import { hasEnoughBattery } from '@/base/catalogue/battery';
import { StatusEnum } from '@/state/device/connectivity';
import type { DeviceBattery } from '@/state/device/types';

/** Reasons why an entry can't or shouldn't be chosen. Each is also the key of its dialog's text. */
export type ChoiceProblem =
  | 'probeDisconnected'
  | 'sensorFailure'
  | 'notAvailable'
  | 'lowBattery'
  | 'notEnoughBattery'
  | 'hubBatteryLow'
  | 'probeBatteryLow'
  | 'updateFirmware';

interface Batteries {
  /** Length of the cook, in seconds. 0 if unknown. */
  cookingTime: number;
  probeLevel?: number;
  hubBattery?: DeviceBattery;
}

interface Press extends Batteries {
  status: StatusEnum;
  isProbe: boolean;
  /** Whether the user takes part in the current cook of the appliance or probe. */
  isOwnCook: boolean;
  /** Whether this phone is already ending that cook. */
  isEnding?: boolean;
}

const doesHubLast = ({ hubBattery, cookingTime }: Batteries): boolean =>
  hasEnoughBattery({
    type: 'hub',
    batteryLevel: hubBattery?.battery_level ?? 0,
    hubBatteryStatus: hubBattery?.battery_status,
    cookingTime,
  });

/** Returns which battery may be too low for a cook with a probe. Undefined if both are sufficient. */
export function findLowBattery(batteries: Batteries) {
  const { probeLevel = 0, cookingTime } = batteries;
  const hubLasts = doesHubLast(batteries);
  const probeLasts = hasEnoughBattery({ type: 'probe', batteryLevel: probeLevel, cookingTime });
  if (probeLasts) return hubLasts ? undefined : 'hubBatteryLow';
  return hubLasts ? 'probeBatteryLow' : 'notEnoughBattery';
}

/** Returns what happens when the user presses an appliance or a probe. */
export function getPressOutcome(press: Press): ChoiceProblem | 'choose' | 'askToEnd' | 'askToReconnect' {
  const { status, isProbe, isOwnCook, isEnding, cookingTime } = press;
  switch (status) {
    case StatusEnum.Error:
      return 'sensorFailure';
    case StatusEnum.UpdateFirmware:
      return 'updateFirmware';
    case StatusEnum.InUse:
    case StatusEnum.InUseDisconnected:
      if (!isOwnCook) return 'notAvailable';
      // A cook that is ending needs no question. The user can continue when it is over.
      return isEnding && status === StatusEnum.InUse ? 'choose' : 'askToEnd';
    case StatusEnum.Updating:
      return 'notAvailable';
    case StatusEnum.Disconnected:
      return isProbe ? 'probeDisconnected' : 'askToReconnect';
    case StatusEnum.LowBattery:
      return doesHubLast(press) ? 'lowBattery' : 'notEnoughBattery';
    case StatusEnum.Selected:
      return 'choose';
    case StatusEnum.Available:
      break;
    default:
      status satisfies never;
  }
  if (!isProbe || !cookingTime) return 'choose';
  return findLowBattery(press) ?? 'choose';
}
