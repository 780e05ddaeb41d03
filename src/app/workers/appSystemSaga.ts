import { fork, takeEvery } from 'typed-redux-saga';
import { appActionCreators as actions } from '@/state/app/actions';
import { checkBluetoothRequirements, turnOnAndroidBluetoothRequirements } from './bluetoothRequirements';
import { applyCampaign, clearCampaign } from './campaign';
import { loadDeviceInfo } from './deviceInfo';
import { watchLanguageChanges } from './language';
import { requestCriticalAlertPermission, requestNotificationPermission } from './notificationPermission';
import { loadTheme, storeTheme } from './theme';

export function* appSystemSaga() {
  yield* takeEvery(actions.loadDeviceInfo, loadDeviceInfo);
  yield* takeEvery(actions.checkBluetoothRequirements, checkBluetoothRequirements);
  yield* takeEvery(actions.turnOnAndroidBluetoothRequirements, turnOnAndroidBluetoothRequirements);
  yield* takeEvery(actions.requestNotificationPermission, requestNotificationPermission);
  yield* takeEvery(actions.requestCriticalAlertPermission, requestCriticalAlertPermission);
  yield* takeEvery(actions.setTheme, storeTheme);
  yield* takeEvery(actions.getTheme, loadTheme);
  // Keep this before `applyCampaign`, so that the old campaign is cleared before a new one is set.
  yield* takeEvery(actions.removeUtmTags, clearCampaign);
  yield* takeEvery(actions.setUtmTags, applyCampaign);
  yield* fork(watchLanguageChanges);
}
