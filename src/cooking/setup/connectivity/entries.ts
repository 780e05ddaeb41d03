import { StatusEnum } from '@/state/device/connectivity';

/** An appliance, or with `subDeviceId` a probe of it. */
export interface SelectedDevice {
  deviceId: string;
  subDeviceId?: string;
}

export interface DevicePress {
  status: StatusEnum;
  selectedDevice: SelectedDevice;
  /** The user takes part in the cook that runs on it. */
  isOwnCook: boolean;
}

const keyOf = ({ deviceId, subDeviceId }: SelectedDevice) => subDeviceId || deviceId;

export const isChosen = (chosen: readonly SelectedDevice[], entry: SelectedDevice): boolean =>
  chosen.some((other) => keyOf(other) === keyOf(entry));

/** In the order in which they were chosen. */
export function choose(
  chosen: readonly SelectedDevice[],
  entry: SelectedDevice,
  isSelectMultiple: boolean,
): readonly SelectedDevice[] {
  if (!keyOf(entry)) return chosen;
  if (!isSelectMultiple) return [entry];
  return isChosen(chosen, entry)
    ? chosen.filter((other) => keyOf(other) !== keyOf(entry))
    : [...chosen, entry];
}

/** How something stands in the list, where the choice counts too. */
export function getShownStatus(status: StatusEnum, isProbe: boolean, isChosen: boolean): StatusEnum {
  const canBeChosen = status === StatusEnum.Available || (isProbe && status === StatusEnum.LowBattery);
  return isChosen && canBeChosen ? StatusEnum.Selected : status;
}
