import { fork, put, select, takeEvery, takeLatest } from 'typed-redux-saga';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { deviceSetBulk } from './bulkCommand';
import {
  getFeatureCompatibilities,
  loadCategories,
  loadDeviceCategories,
  loadModels,
  loadNotificationCategories,
} from './catalogue';
import { changeCookerFavoritesPromise, readCookerFavorites } from './cookerFavorites';
import { resumePendingRemovals } from './deregistration';
import { otaSaga } from './ota';
import { checkOtaStatusForAll, getOtaStatus, markFirmwareUpdateRunning, updateOtaStatus } from './otaSession';
import { activateWarranty, register } from './registration';
import { removeDevice, resetDevice } from './resetAndRemove';
import { watchSendToDeviceRequests } from './sendToDevice';
import { sharedDevicesSyncSaga } from './sharedSync';
import { checkForUpdate, checkForUpdateForAll } from './updateCheck';
import { checkWifiConnection, retrieveAllDeviceState } from './wifiCheck';

function* updateAllDevices({ payload: { device } }: ReturnType<typeof actions.updateAllDevices>) {
  for (const deviceId of Object.keys(yield* select(uniqueDevicesSelector))) {
    yield* put(actions.updateDevice({ deviceId, device }));
  }
}

/** Handles the appliances of the account: their catalogue, registration, sharing, updates and removal. */
export function* deviceRootSaga() {
  yield* takeEvery(actions.loadDeviceCategories, loadDeviceCategories);
  yield* takeLatest(actions.loadCategories, loadCategories);
  yield* takeLatest(actions.loadModels, loadModels);
  yield* takeLatest(actions.loadNotificationCategories, loadNotificationCategories);
  yield* takeLatest(actions.retrieveFeatureCompatibilities, getFeatureCompatibilities);
  yield* takeEvery(actions.register, register);
  yield* takeEvery(actions.activateWarranty, activateWarranty);
  yield* takeEvery(actions.removeDevice, removeDevice);
  yield* takeEvery(actions.resetDevice, resetDevice);
  yield* takeEvery(
    [authActionCreators.syncUserDevices, authActionCreators.signInSuccess],
    resumePendingRemovals,
  );
  yield* takeEvery(actions.deviceSetBulk, deviceSetBulk);
  yield* takeEvery(actions.readCookerFavorites, readCookerFavorites);
  yield* takeEvery(actions.changeCookerFavoritesPromise, changeCookerFavoritesPromise);
  yield* takeEvery(actions.updateAllDevices, updateAllDevices);
  yield* takeEvery(actions.retrieveAllDeviceState, retrieveAllDeviceState);
  yield* takeEvery(actions.checkWifiConnection, checkWifiConnection);
  yield* takeEvery(actions.checkForUpdate, checkForUpdate);
  yield* takeLatest(actions.checkForUpdateForAll, checkForUpdateForAll);
  yield* takeEvery(actions.otaReset, markFirmwareUpdateRunning);
  yield* takeEvery(actions.getOtaStatus, getOtaStatus);
  yield* takeEvery(actions.updateOtaStatus, updateOtaStatus);
  yield* takeEvery(actions.checkOtaStatusForAll, checkOtaStatusForAll);
  yield* fork(otaSaga);
  yield* fork(watchSendToDeviceRequests);
  yield* fork(sharedDevicesSyncSaga);
}
