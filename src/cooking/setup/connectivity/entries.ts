import { StatusEnum } from '@/state/device/connectivity';

/** An appliance or, with `subDeviceId`, one of its probes. */
export interface SelectedDevice {
  deviceId: string;
  subDeviceId?: string;
}

export interface PressedDevice {
  status: StatusEnum;
  selectedDevice: SelectedDevice;
  /** Whether the user takes part in the current cook of the appliance or probe. */
  isOwnCook: boolean;
}

const keyOf = ({ deviceId, subDeviceId }: SelectedDevice) => subDeviceId || deviceId;

export const isChosen = (chosen: readonly SelectedDevice[], entry: SelectedDevice): boolean =>
  chosen.some((other) => keyOf(other) === keyOf(entry));

/** Returns the selection after a press on `entry`, in the order in which the entries were chosen. */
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

/** Status that the list shows. A chosen entry is shown as selected. */
export function getShownStatus(status: StatusEnum, isProbe: boolean, isChosen: boolean): StatusEnum {
  const canBeChosen = status === StatusEnum.Available || (isProbe && status === StatusEnum.LowBattery);
  return isChosen && canBeChosen ? StatusEnum.Selected : status;
}
