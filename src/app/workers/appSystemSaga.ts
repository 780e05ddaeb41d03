import { fork, takeEvery } from 'typed-redux-saga';
import { appActionCreators as actions } from '@/state/app/actions';
import { authActionCreators } from '@/state/auth/actions';
import { checkBluetoothRequirements, turnOnAndroidBluetoothRequirements } from './bluetoothRequirements';
import { applyCampaign, clearCampaign } from './campaign';
import { loadDeviceInfo } from './deviceInfo';
import { watchLanguageChanges } from './language';
import {
  checkNotificationPermission,
  requestCriticalAlertPermission,
  requestNotificationPermission,
} from './notificationPermission';
import { loadTheme, storeTheme } from './theme';

export function* appSystemSaga() {
  yield* takeEvery(actions.loadDeviceInfo, loadDeviceInfo);
  yield* takeEvery(actions.checkBluetoothRequirements, checkBluetoothRequirements);
  yield* takeEvery(actions.turnOnAndroidBluetoothRequirements, turnOnAndroidBluetoothRequirements);
  yield* takeEvery(actions.requestNotificationPermission, requestNotificationPermission);
  yield* takeEvery(actions.requestCriticalAlertPermission, requestCriticalAlertPermission);
  // Get a push token for the new user. The last sign-out has deleted the previous one.
  yield* takeEvery(authActionCreators.createUserWithEmailAndPasswordSuccess, checkNotificationPermission);
  yield* takeEvery(actions.setTheme, storeTheme);
  yield* takeEvery(actions.getTheme, loadTheme);
  // Keep this before `applyCampaign`, so that the old campaign is cleared before a new one is set.
  yield* takeEvery(actions.removeUtmTags, clearCampaign);
  yield* takeEvery(actions.setUtmTags, applyCampaign);
  yield* fork(watchLanguageChanges);
}
