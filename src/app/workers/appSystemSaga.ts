import { fork, takeEvery } from 'typed-redux-saga';
import { appActionCreators as actions } from '@/state/app/actions';
import { checkBluetoothRequirements, turnOnAndroidBluetoothRequirements } from './bluetoothRequirements';
import { applyCampaign, clearCampaign } from './campaign';
import { loadDeviceInfo } from './deviceInfo';
import { followLanguage } from './language';
import { requestCriticalAlertPermission, requestNotificationPermission } from './notificationPermission';
import { loadTheme, storeTheme } from './theme';

/** Keeps what the rest of the app needs to know of the phone: its identity, its permissions, the theme. */
export function* appSystemSaga() {
  yield* takeEvery(actions.loadDeviceInfo, loadDeviceInfo);
  yield* takeEvery(actions.checkBluetoothRequirements, checkBluetoothRequirements);
  yield* takeEvery(actions.turnOnAndroidBluetoothRequirements, turnOnAndroidBluetoothRequirements);
  yield* takeEvery(actions.requestNotificationPermission, requestNotificationPermission);
  yield* takeEvery(actions.requestCriticalAlertPermission, requestCriticalAlertPermission);
  yield* takeEvery(actions.setTheme, storeTheme);
  yield* takeEvery(actions.getTheme, loadTheme);
  // The campaign is cleared before waiting tags are applied, as this watcher hears of it first.
  yield* takeEvery(actions.removeUtmTags, clearCampaign);
  yield* takeEvery(actions.setUtmTags, applyCampaign);
  yield* fork(followLanguage);
}
