import { fork, takeEvery } from 'typed-redux-saga';
import { refreshReadingPromise } from '@/devices/management/freshReadings';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { cancelAllCooks } from './cancelAllCooks';
import { handleHubCookChanges } from './hubCook/handleHubCookChanges';
import { repairRemovalAlerts } from './hubCook/repairRemovalAlerts';
import { sendMissingNotificationKeys } from './missingNotificationKeys';
import { getProbes, startScanProbes, stopScanProbes } from './ovenProbes';
import { readAppliancePromise } from './requestCookIds';
import { sessionCommandSaga } from './sessionCommands';
import { startCookPromise, startCookSaga } from './startCook';
import { showEarlierHaltAlerts, startCookOver } from './startCookOver';

export function* cookCommandSaga() {
  yield* takeEvery(
    actions.startCook,
    withErrorLogging('startCook saga error: ', ({ payload }: ReturnType<typeof actions.startCook>) =>
      startCookSaga(payload),
    ),
  );
  yield* takeEvery(actions.startCookPromise, startCookPromise);
  yield* takeEvery(actions.refreshReadingPromise, refreshReadingPromise);
  yield* takeEvery(actions.readAppliancePromise, readAppliancePromise);
  yield* takeEvery(actions.startCookOver, withErrorLogging('startCookOver saga error: ', startCookOver));
  yield* takeEvery(processActionCreators.restorePendingEnds, showEarlierHaltAlerts);
  yield* takeEvery(actions.cancelAllCooks, cancelAllCooks);
  yield* fork(handleHubCookChanges);
  yield* fork(repairRemovalAlerts);
  yield* fork(sessionCommandSaga);
  yield* fork(sendMissingNotificationKeys);
  yield* takeEvery(
    actions.startScanProbes,
    withErrorLogging('startScanProbes saga error: ', startScanProbes),
  );
  yield* takeEvery(actions.stopScanProbes, withErrorLogging('stopScanProbes saga error: ', stopScanProbes));
  yield* takeEvery(actions.getProbes, withErrorLogging('getProbes saga error: ', getProbes));
}
