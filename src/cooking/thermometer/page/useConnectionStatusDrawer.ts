/*
 * Turns a connection problem into an info drawer with a title, a text and buttons that act on the
 * problem. The connection config selects the texts and the first button, and the state of
 * Bluetooth decides what a Bluetooth button does when pressed. `useCookConnectionDrawer` chooses
 * the config for a probe's cook and passes it to `useConnectionStatusDrawer`. Bluetooth buttons
 * lead to `useManualReconnect`, which tries to reconnect and opens the connection setup if that
 * fails. Each render builds the drawer's content anew, but it is only shown when `explain` is
 * called.
 */
import { thermometerTypes } from '@/base/catalogue/appliances';
import { ConnectionConfig as Config } from '@/base/catalogue/statusCodes';
import type { DerivedCookState } from '@/cooking/thermometer/state/cookState';
import { ReconnectSuccessConfig, useReconnect } from '@/devices/bluetooth/useReconnect';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logEvent } from '@/platform/analytics';
import { openSettings } from '@/platform/permissions';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { PermissionEnum } from '@/state/app/bluetoothRequirements';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import {
  isBtConnectedSelector,
  isWifiConnectedSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useCloudReconnect } from '@/state/hooks/useCloudReconnect';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { InfoDrawerProps } from '@/ui/shared/dialogs/InfoDrawer';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import type { WifiWarningState } from './useWifiDisconnectionWarning';

type Buttons = NonNullable<InfoDrawerProps['buttons']>;
type DrawerButton = Buttons[number];

const toBluetooth = ['connectToBluetooth', 'connectToBluetoothDescription'] as const;

/** For each connection problem, the keys of the drawer's title and body. */
const texts = {
  [Config.NO_INTERNET]: toBluetooth,
  [Config.NO_CLOUD_CONNECTION]: toBluetooth,
  [Config.TIME_DRIFT]: toBluetooth,
  [Config.NO_INTERNET_BUT_BLE]: ['noInternet', 'noInternetDescription'],
  [Config.TIME_DRIFT_BUT_BLE]: ['timeDrift', 'timeDriftDescription'],
  [Config.NO_CLOUD_CONNECTION_BUT_BLE]: ['reconnectApp', 'reconnectAppDescription'],
  [Config.NO_CONNECTION]: ['connectHub', 'connectHubDescription'],
  [Config.BLE_ONLY]: ['connectToWifi', 'connectToWifiDescription'],
  [Config.WIFI_ONLY]: ['connectToBluetooth', 'connectBluetoothWithWifiDescription'],
  [Config.BLE_AND_WIFI]: ['connected', 'connectedDescription'],
  [Config.BLUETOOTH_OFF]: ['connectHub', 'connectHubBluetoothOffDescription'],
} as const;

/**
 * The element type includes undefined so that `includes` accepts a config that isn't known yet.
 */
const warningConfigs: readonly (Config | undefined)[] = [
  Config.NO_INTERNET_BUT_BLE,
  Config.TIME_DRIFT_BUT_BLE,
  Config.NO_CLOUD_CONNECTION_BUT_BLE,
];
const warningStyle = {
  titleColor: 'textDestructiveSecondary',
  heroIcon: 'caution',
  heroIconColor: 'textDestructiveSecondary',
  iconSize: 'medium',
} as const;

interface Options {
  connectionConfig: Config | undefined;
  /**
   * Without an id there is no appliance to reconnect, and `reconnect` does nothing.
   */
  deviceId?: string;
  /** Whether a drawer about the phone's connection to the cloud also has a button that connects over Bluetooth. */
  hasBluetoothButton?: boolean;
}

/**
 * Returns `explain`, which opens a drawer about an appliance's connection problem. The drawer has buttons that solve
 * the problem.
 */
export function useConnectionStatusDrawer({
  connectionConfig: config,
  deviceId = '',
  hasBluetoothButton = false,
}: Options) {
  const { t } = useTranslation('portal', { keyPrefix: 'connectionStatus' });
  const { screenType } = useTheme().deviceInfo;
  const reconnectCloud = useCloudReconnect();
  const { turnOnBt } = useSliceActions('Bluetooth');
  const { turnOnAndroidBluetoothRequirements } = useSliceActions('App');
  const btState = useAppSelector(deviceBtStateSelector);
  const { permissionRequired, permission } = useBluetoothRequirements();
  const { isReconnecting, reconnect } = useManualReconnect(config, deviceId);
  // Close the drawer if the connection changes, or if Bluetooth is turned on or gets its permission.
  const closeDialogWithView = useCloseDialogWithView([config, permissionRequired, permission].join());

  // With `closeOnPress` false the drawer stays open while the user deals with a system prompt. It
  // then closes through the key given to `useCloseDialogWithView`.
  const primary = (children: string, onPress: () => void, closeOnPress = true): DrawerButton => ({
    children,
    variant: 'primary',
    onPress,
    closeOnPress,
  });

  /**
   * Returns the button that solves a problem over Bluetooth. If Bluetooth is off or lacks a permission, the button
   * solves that first.
   */
  function getBluetoothButton(connectLabel = t('connect')): DrawerButton | undefined {
    // Bluetooth that is off comes before a missing permission. Any state other than `on` counts as
    // off here.
    if (permissionRequired && btState !== 'on') return primary(t('turnOnBluetooth'), () => turnOnBt(), false);
    if (permissionRequired && permission !== PermissionEnum.Bluetooth) {
      return primary(connectLabel, () => turnOnAndroidBluetoothRequirements(), false);
    }
    // Returns undefined if nothing is required and there is no appliance to connect to.
    // `getButtons` then leaves the button out.
    return permissionRequired || deviceId ? primary(connectLabel, reconnect) : undefined;
  }

  // The first three cases concern the phone itself, so their buttons open its settings or renew
  // its connection to the cloud. The other cases are solved over Bluetooth.
  function getFirstButton(): DrawerButton | undefined {
    switch (config) {
      case Config.NO_INTERNET_BUT_BLE:
        return primary(t('openNetworkSettings'), openSettings);
      case Config.TIME_DRIFT_BUT_BLE:
        return primary(t('syncDateTime'), openSettings);
      case Config.NO_CLOUD_CONNECTION_BUT_BLE:
        return primary(t('reconnect'), reconnectCloud);
      case Config.BLUETOOTH_OFF:
      case Config.NO_INTERNET:
      case Config.TIME_DRIFT:
      case Config.NO_CLOUD_CONNECTION:
      case Config.BLE_AND_WIFI:
      case Config.BLE_ONLY:
      case Config.NO_CONNECTION:
      case Config.WIFI_ONLY:
      case undefined:
        return getBluetoothButton();
      default:
        // Fails to compile if a config is added without a case above.
        config satisfies never;
    }
  }

  function getButtons(): Buttons {
    const last = { variant: 'transparent', closeOnPress: true } as const;
    // Nothing has to be solved here, so the drawer only has a button that closes it.
    if (config === Config.BLE_AND_WIFI) return [{ children: t('gotIt'), ...last }];
    const first = getFirstButton();
    // For example, with `NO_CLOUD_CONNECTION_BUT_BLE` and `hasBluetoothButton` the buttons are
    // `reconnect`, `connectToBluetooth` and `notNow`, in that order. The second keeps the press
    // handler of the Bluetooth button and changes only its look.
    const bluetooth = hasBluetoothButton && getBluetoothButton(t('connectToBluetooth'));
    const second: Buttons = bluetooth ? [{ ...bluetooth, variant: 'secondary' }] : [];
    // `notNow` makes sense only beside something to do, so without a first button there are no
    // buttons at all.
    return first ? [first, ...second, { children: t('notNow'), ...last }] : [];
  }

  const isWarningConfig = warningConfigs.includes(config);
  // Stays undefined as long as there is no config, and `explain` then opens nothing.
  const drawerConfig: InfoDrawerProps | undefined = config && {
    title: t(texts[config][0], { screenType }),
    bodyText: t(texts[config][1], { screenType }),
    buttons: getButtons(),
    ...(isWarningConfig && warningStyle),
  };
  // The overrides are spread last, so a caller can replace any part of the drawer, including its
  // buttons.
  function explain(overrides?: Partial<InfoDrawerProps>) {
    if (drawerConfig) closeDialogWithView(modalPortal.show('InfoDrawer', { ...drawerConfig, ...overrides }));
  }
  return { drawerConfig, isWarningConfig, isReconnecting, explain };
}

interface CookConnectionOptions {
  deviceId: string;
  cook: Pick<DerivedCookState, 'isCloudLost' | 'hasTimeDrift'>;
  wifi: Pick<WifiWarningState, 'connectionConfig'>;
}

/**
 * Drawer about the phone's connection to the cloud during a probe's cook. If the phone doesn't receive the cook's
 * reports, the drawer also offers Bluetooth: the hub may still be reachable there.
 */
export function useCookConnectionDrawer({ deviceId, cook, wifi }: CookConnectionOptions) {
  // A cook whose reports don't arrive takes precedence over the general warning in `wifi`. With
  // `isCloudLost` and `hasTimeDrift` both set, the config is `TIME_DRIFT_BUT_BLE`, and the first
  // button is `syncDateTime`. `hasTimeDrift` alone changes nothing.
  const cloudLostConfig = cook.hasTimeDrift ? Config.TIME_DRIFT_BUT_BLE : Config.NO_CLOUD_CONNECTION_BUT_BLE;
  return useConnectionStatusDrawer({
    connectionConfig: cook.isCloudLost ? cloudLostConfig : wifi.connectionConfig,
    deviceId,
    hasBluetoothButton: cook.isCloudLost,
  });
}

/**
 * Returns a function that reconnects the appliance. If that fails, the screen for setting up the appliance's connection
 * opens.
 */
function useManualReconnect(config: Config | undefined, deviceId: string) {
  const { isFocused } = useAppNavigation();
  const { connect } = useSliceActions('Device');
  const model = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const isBtConnected = useAppSelector((state) => isBtConnectedSelector(state, { deviceId }));
  const isWifiConnected = useAppSelector((state) => isWifiConnectedSelector(state, { deviceId }));

  // The connection states may be undefined. The double negation makes them 0 in that case, where
  // `Number` alone would give NaN.
  const log = (name: 'device.reconnect.started' | 'device.reconnect.failed') =>
    logEvent(name, {
      device_id: deviceId,
      model_number: model,
      screen_name: SCREENS.COOK_CONTROL,
      is_bt_connected: Number(!!isBtConnected),
      is_wifi_connected: Number(!!isWifiConnected),
    });

  // A thermometer has to get both connections back, unless it had none: then either is enough.
  // With `WIFI_ONLY`, accepting either would let the existing Wi-Fi connection pass as success
  // although Bluetooth is still missing.
  const needsBothConnections = thermometerTypes.includes(model) && config !== Config.NO_CONNECTION;
  const { isReconnecting, startManualReconnect } = useReconnect({
    deviceId,
    reconnectSuccessConfig: needsBothConnections
      ? ReconnectSuccessConfig.BLE_AND_WIFI
      : ReconnectSuccessConfig.BLE_OR_WIFI,
    onReconnectFailCallback() {
      if (!deviceId) return;
      // Logged before the focus is checked, so that the failure is recorded even if the user has
      // moved on.
      log('device.reconnect.failed');
      // Don't interrupt a user who has opened another screen.
      if (!isFocused()) return;
      // In these two cases the setup is asked to connect over Bluetooth only.
      const connectToBtOnly = config === Config.NO_CONNECTION || config === Config.NO_INTERNET;
      // An empty or null model is passed on as undefined.
      connect({ deviceId, modelNumber: model || undefined, connectToBtOnly, isReconnect: true });
    },
  });

  function reconnect() {
    if (!deviceId) return;
    startManualReconnect();
    log('device.reconnect.started');
  }
  return { isReconnecting, reconnect };
}
