import { fork, takeEvery } from 'typed-redux-saga';
import { deviceActionCreators as actions } from '@/state/device/actions';
import {
  getFeatureCompatibilities,
  loadCategories,
  loadDeviceCategories,
  loadModels,
  loadNotificationCategories,
} from './catalogue';
import { sharedSyncSaga } from './sharedSync';

/** Appliances as the account has them: what there are, whose they are, and what becomes of them. */
export function* deviceRootSaga() {
  yield* takeEvery(actions.loadDeviceCategories, loadDeviceCategories);
  yield* takeEvery(actions.loadCategories, loadCategories);
  yield* takeEvery(actions.loadModels, loadModels);
  yield* takeEvery(actions.loadNotificationCategories, loadNotificationCategories);
  yield* takeEvery(actions.retrieveFeatureCompatibilities, getFeatureCompatibilities);
  yield* fork(sharedSyncSaga);
}
