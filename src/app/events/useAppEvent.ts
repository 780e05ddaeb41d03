/*
 * Turns the start of the app and its moves between foreground and background into store actions.
 * On mount, the hook dispatches one fixed series. Later changes go to handleAppStateChange, which
 * reads the open screen once and then picks from refreshScreen, reconnect and catchUp. These
 * functions get the store as an argument and read its state when they run, so nothing here selects
 * state during rendering.
 */
import { useEffect } from 'react';
import { checkHasThermometer, smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { queryAdapterState } from '@/devices/bluetooth/intake';
import { SCREENS } from '@/navigation/screens';
import { ACTIVE_APP_STATE, type AppStateChange, INACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { localeService } from '@/platform/locale';
import { phoneModel } from '@/platform/phoneModel';
import { restart } from '@/platform/restart';
import { type AppStore, getStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { authActionCreators } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { cameraActionCreators } from '@/state/camera/actions';
import { deviceActionCreators } from '@/state/device/actions';
import {
  deviceCookControlDeviceId,
  modelNumberSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { notificationActionCreators } from '@/state/notification/actions';
import { processActionCreators } from '@/state/process/actions';
import { screenLocationSelector } from '@/state/screen/selectors';
import { userClientActionCreators } from '@/state/userClient/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { MAX_PUBSUB_RECONNECT_ATTEMPTS } from '@/state/wifi/types';
import { cleanInvalidNotifications } from './useNotification';

/** Whether Bluetooth needs the user's permission. Android versions below 6 don't ask for any. */
const hasBluetoothRequirements = () =>
  phoneModel.bluetoothRequired || phoneModel.locationRequired || phoneModel.scanAndConnectRequired;

/** Dispatches the actions of each start, once the stored state has been restored. */
export function dispatchStartActions({ dispatch, getState }: AppStore): void {
  // The test of this hook compares the whole series with a fixed list, so an action that is added
  // or moved here must change there too.
  dispatch(processActionCreators.restorePendingEnds());
  dispatch(authActionCreators.syncUserDevices());
  dispatch(wifiActionCreators.connectClient({ isFirstLaunch: true }));
  // A phone without any of the three requirements skips this step, which leaves 13 of the 14
  // unconditional and conditional actions up to the check of `leaving`.
  if (hasBluetoothRequirements()) dispatch(appActionCreators.checkBluetoothRequirements());
  dispatch(appActionCreators.loadDeviceInfo());
  dispatch(appActionCreators.requestNotificationPermission());
  dispatch(deviceActionCreators.checkForUpdateForAll());
  dispatch(processActionCreators.clearFinishedProcessesInstructions());
  dispatch(notificationActionCreators.getNotificationCount());
  dispatch(deviceActionCreators.retrieveFeatureCompatibilities());
  dispatch(userClientActionCreators.handleUserClients());
  dispatch(processActionCreators.cleanOldSessionDetail());
  dispatch(wifiActionCreators.resetExclusionState());
  dispatch(processActionCreators.updateDismissedLiveActivities());
  // Read after the dispatches above, so it reflects whatever they changed synchronously. When
  // `leaving` is set, the sign-out is dispatched with the mustEndRecipes kept in it.
  const { leaving } = userSelector(getState());
  if (leaving) dispatch(authActionCreators.signOutUser(leaving.mustEndRecipes));
}

/**
 * Does the work that depends on the open screen when the app becomes active. Both screen checks
 * use one snapshot of the state, in which isScanProbe prevents a second start of a probe scan that
 * is already running.
 */
function refreshScreen({ dispatch, getState }: AppStore, screen: string): void {
  const state = getState();
  const { isScanProbe } = state.Bluetooth;
  if (screen === SCREENS.COOK_CONTROL_MAIN && checkHasThermometer(uniqueDevicesSelector(state))) {
    if (!isScanProbe) dispatch(bluetoothActionCreators.scanProbes());
  }
  const deviceId = deviceCookControlDeviceId(state);
  if (screen === SCREENS.COOKER_CONTROL && deviceId) {
    const model = modelNumberSelector(state, { deviceId });
    dispatch(deviceActionCreators.getOtaStatus(deviceId));
    // A thermometer starts the scan if it isn't running, and a smart cooker stops it if it is. A
    // model in neither list leaves the scan as it was.
    if (thermometerTypes.includes(model) && !isScanProbe) dispatch(bluetoothActionCreators.scanProbes());
    if (smartCookerTypes.includes(model) && isScanProbe) dispatch(bluetoothActionCreators.stopScan());
  }
  if (screen === SCREENS.SNAP) dispatch(cameraActionCreators.checkCameraPermission());
}

function reconnect({ dispatch, getState }: AppStore): void {
  queryAdapterState();
  dispatch(bluetoothActionCreators.reconnectBtForAll());
  dispatch(appActionCreators.requestNotificationPermission());
  // Check the number of reconnection attempts first, because connecting resets it.
  if ((getState().Wifi.pubSubAutoReconnectCount ?? 0) < MAX_PUBSUB_RECONNECT_ATTEMPTS) {
    // A missing count is taken as 0, so the check runs. Once the count equals the maximum, this
    // step is skipped.
    dispatch(wifiActionCreators.checkAllDevicesStatus());
  }
  // Stands outside the condition, so opening the app tries to connect even after the automatic
  // attempts are used up.
  dispatch(wifiActionCreators.connectIotConnection());
}

/** Updates what may have changed while the app was in the background. */
function catchUp({ dispatch }: AppStore): void {
  cleanInvalidNotifications();
  // Five of the actions in this function also belong to the start actions. Only
  // clearDeletedProcesses is specific to the return.
  dispatch(authActionCreators.syncUserDevices());
  dispatch(deviceActionCreators.checkForUpdateForAll());
  dispatch(notificationActionCreators.getNotificationCount());
  dispatch(processActionCreators.clearDeletedProcesses());
  dispatch(processActionCreators.updateDismissedLiveActivities());
  dispatch(wifiActionCreators.resetExclusionState());
}

/**
 * The order of the steps decides what happens: each early return below cuts off everything after
 * it, including the background part at the end.
 */
export function handleAppStateChange(store: AppStore, change: AppStateChange): void {
  const { dispatch, getState } = store;
  const screen = screenLocationSelector(getState());
  const isActive = ACTIVE_APP_STATE.includes(change);
  if (isActive) {
    // This block precedes the pairing check, so the language and the Bluetooth requirements are
    // checked during pairing too.
    localeService.checkLanguageChange();
    if (hasBluetoothRequirements()) dispatch(appActionCreators.checkBluetoothRequirements());
    refreshScreen(store, screen);
  }
  // Do nothing during the pairing, in which users switch to the phone's settings and back.
  if (screen === SCREENS.BLUETOOTH_PAIRING) return;
  // Returning here keeps the reconnection and the catch-up from running once a restart has been
  // requested.
  if (change === 'activeFromBackground' && localeService.hasLeftTimeZone(Date.now())) {
    restart.restartApp({ isReturn: true });
    return;
  }
  // Every active change reconnects, but only a return from the background also syncs.
  if (isActive) reconnect(store);
  if (change === 'activeFromBackground') catchUp(store);
  if (INACTIVE_APP_STATE.includes(change)) {
    // The general stop comes first. After the selective reconnection below, it could cancel what
    // that had just requested.
    dispatch(bluetoothActionCreators.stopScan());
    dispatch(bluetoothActionCreators.stopReconnect());
    // Stay connected to appliances that are cooking: a hub without Wi-Fi can only alert the user through this phone.
    dispatch(bluetoothActionCreators.reconnectBtForAll({ isOnlyForCooks: true }));
  }
}

export function useAppEvent(): void {
  // The empty dependency list ties the start actions to mounting, so rendering again doesn't
  // repeat them.
  useEffect(() => dispatchStartActions(getStore()), []);
  useAppStateChanged((change) => handleAppStateChange(getStore(), change));
}
