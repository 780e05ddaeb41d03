/*
 * Chooses the colours of an appliance's card from the state of the device, the cloud connection,
 * the internet and a firmware update. `getStatusColor` goes through a fixed list of conditions and
 * returns at the first match; only a device that matches none of them gets to the function for
 * cookers or for hubs. Those functions also return at the first match, so the order of the checks
 * is the order of precedence. Nothing is stored between calls.
 */
import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceHasError } from '@/base/catalogue/cookerStatus';
import { hasOtaFailed, OtaStatus } from '@/base/catalogue/statusCodes';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import type { ColorName } from '@/ui/design/tokens/colors';

export interface StatusData {
  statusColor?: ColorName;
  textColor?: ColorName;
  iconColor?: ColorName;
  iconBackColor?: ColorName;
}

const colors = (
  statusColor: ColorName | undefined,
  textColor: ColorName,
  iconColor: ColorName,
  iconBackColor: ColorName,
): StatusData => ({ statusColor, textColor, iconColor, iconBackColor });

const neutral = colors('neutral', 'bgContent', 'bgContent', 'primary');

const WAITING: readonly (number | undefined)[] = [
  OPERATING_STATE.DELAY_START,
  OPERATING_STATE.STOP,
  OPERATING_STATE.KEEP_WARM,
];
const HEATING: readonly (number | undefined)[] = [
  OPERATING_STATE.COOKING,
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.BUILD_PRESSURE,
  OPERATING_STATE.RELEASE_PRESSURE,
  OPERATING_STATE.PREHEAT_DONE,
];

export function processSmartCookerStatusColor({ device }: { device: DeviceRecord }): StatusData {
  const { state, status, is_wifi_connected } = device;
  // Cookers that haven't sent a report yet count as being on standby.
  const operatingState = state?.operating_state ?? OPERATING_STATE.STANDBY;
  // The connection comes first: an offline cooker is neutral even if its last report says that it
  // is cooking.
  if (!is_wifi_connected) return neutral;
  if (state?.gc_link || operatingState === OPERATING_STATE.SLEEP) {
    return colors('bgContent', 'text', 'text', 'bgContent');
  }
  // This comes before the error check, so a cooker in the COOKING state with `operating_error` 1
  // gets `danger`, not `warning`.
  if (HEATING.includes(operatingState)) return colors('danger', 'text', 'text', 'danger');
  const fill = (color: ColorName) => colors(color, 'bgContent', 'bgContent', color);
  if (operatingState === OPERATING_STATE.DONE) return fill('primary');
  if (operatingState === OPERATING_STATE.STANDBY || operatingState === OPERATING_STATE.PENDING_COOKING) {
    return fill('info');
  }
  // Only states that aren't handled above get here, so an error code on standby doesn't change the
  // `info` colour. Missing codes count as 0.
  const hasError = deviceHasError({
    operatingError: status?.operating_error ?? 0,
    operatingWarning: status?.operating_warning ?? 0,
  });
  if (hasError || WAITING.includes(operatingState)) return fill('warning');
  // Reached, for example, in the ERROR state without an error code: the text has a colour, but the
  // card's own colour stays undefined.
  return colors(undefined, 'bgContent', 'bgContent', 'bgContent');
}

/**
 * Returns warning colours if a hub with probes is connected over Bluetooth only, because it can't alert a user who is
 * out of range.
 */
export function processThermometerStatusColor({ device }: { device: DeviceRecord }): StatusData {
  const { is_wifi_connected, is_bt_connected, registered_list } = device;
  // An empty or missing list of probes gives neutral colours, even in Bluetooth range.
  if (is_wifi_connected || !is_bt_connected || !registered_list?.length) return neutral;
  return colors('bgMain', 'warning', 'text', 'bgContent');
}

export interface StatusProps {
  device: DeviceRecord;
  isInternetReachable: boolean;
  clientStatus: ClientStatus;
  /** State of a firmware update, as a code of the app or of the appliance. */
  otaStatus: number | null | undefined;
  appUpdateNeeded: boolean;
  hasTimeDrift: boolean;
}

/** Returns the colours of an appliance's card. Problems take precedence over what the appliance is doing. */
export function getStatusColor(props: StatusProps): StatusData {
  const { device, clientStatus, otaStatus } = props;
  // A device without a category is treated as a cooker.
  const category = device.category_id || SMART_COOKER_CATEGORY;
  const isHub = category === SMART_THERMOMETER_CATEGORY;
  const isDisconnected = clientStatus === ClientStatus.DISCONNECTED;
  const hubWarning = colors('bgMain', 'text', 'bgContent', 'warning');
  const warning = colors('warning', 'bgContent', 'bgContent', 'warning');

  if (props.hasTimeDrift) return colors('bgMain', 'error', 'error', 'bgContent');
  if (props.appUpdateNeeded) return isHub ? hubWarning : warning;
  // A running or finished update is checked before the internet, a failed one after it. Without
  // internet, code 768 therefore gives `lowEmphasis` instead of `error`.
  if (otaStatus === OtaStatus.LOADING) return warning;
  if (otaStatus === OtaStatus.SUCCESS) return colors('primary', 'bgContent', 'bgContent', 'primary');
  if (!props.isInternetReachable) return colors('lowEmphasis', 'bgContent', 'text', 'bgContent');
  if (hasOtaFailed(otaStatus) || (isDisconnected && !isHub))
    return colors('bgMain', 'error', 'text', 'bgContent');
  // Only hubs are left here, because the check above has handled other disconnected devices.
  if (isDisconnected) return hubWarning;
  if (clientStatus === ClientStatus.CONNECTING) {
    return colors('lowEmphasis', 'bgContent', 'bgContent', 'lowEmphasis');
  }
  if (category === SMART_COOKER_CATEGORY) return processSmartCookerStatusColor({ device });
  return isHub ? processThermometerStatusColor({ device }) : {};
}
