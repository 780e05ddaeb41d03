import { fork, takeEvery } from 'typed-redux-saga';
import { refreshReadingPromise } from '@/devices/management/freshReadings';
import { guarded } from '@/state/access/guarded';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { readAppliancePromise } from './askForCooks';
import { cancelAllCooks } from './cancelAllCooks';
import { followChanges } from './hubCook/followChanges';
import { mendRemovals } from './hubCook/mendRemovals';
import { sendMissingKeys } from './missingKeys';
import { getProbes, startScanProbes, stopScanProbes } from './ovenProbes';
import { sessionCommandSaga } from './sessionCommands';
import { startCookPromise, startCookSaga } from './startCook';
import { startCookOver, tellEarlierHalts } from './startCookOver';

/** Turns what people want of their cooks into commands to the appliances. */
export function* cookCommandSaga() {
  yield* takeEvery(
    actions.startCook,
    guarded('startCook saga error: ', ({ payload }: ReturnType<typeof actions.startCook>) =>
      startCookSaga(payload),
    ),
  );
  yield* takeEvery(actions.startCookPromise, startCookPromise);
  yield* takeEvery(actions.refreshReadingPromise, refreshReadingPromise);
  yield* takeEvery(actions.readAppliancePromise, readAppliancePromise);
  yield* takeEvery(actions.startCookOver, guarded('startCookOver saga error: ', startCookOver));
  yield* takeEvery(processActionCreators.resumeOwedEnds, tellEarlierHalts);
  yield* takeEvery(actions.cancelAllCooks, cancelAllCooks);
  yield* fork(followChanges);
  yield* fork(mendRemovals);
  yield* fork(sessionCommandSaga);
  yield* fork(sendMissingKeys);
  yield* takeEvery(actions.startScanProbes, guarded('startScanProbes saga error: ', startScanProbes));
  yield* takeEvery(actions.stopScanProbes, guarded('stopScanProbes saga error: ', stopScanProbes));
  yield* takeEvery(actions.getProbes, guarded('getProbes saga error: ', getProbes));
}
