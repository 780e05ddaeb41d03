import { fork, takeEvery } from 'typed-redux-saga';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { factoryReset } from './factoryReset';
import { latestSessionsSaga } from './latestSessions';
import {
  getProbeByAddress,
  getProbeDockedList,
  registerProbe,
  updateProbeInfoByBluetooth,
  updateProbeName,
  watchLatestProbeData,
} from './probes';
import { deviceSetCommand } from './setCommand';
import { setDeviceName, updateSystem } from './settings';

export function* deviceCommandSaga() {
  yield* takeEvery(actions.deviceSetCommand, deviceSetCommand);
  yield* takeEvery(actions.factoryReset, factoryReset);
  yield* takeEvery(actions.registerProbe, registerProbe);
  yield* takeEvery(actions.updateSystem, withErrorLogging('updateSystem saga error: ', updateSystem));
  yield* takeEvery(actions.setDeviceName, withErrorLogging('Error setting device name', setDeviceName));
  yield* takeEvery(
    actions.getProbeDockedList,
    withErrorLogging('getProbeDockedList saga error: ', getProbeDockedList),
  );
  yield* takeEvery(
    actions.updateProbeName,
    withErrorLogging('Error updating the probe name', updateProbeName),
  );
  yield* takeEvery(
    actions.getProbeByAddress,
    withErrorLogging('Error update probe appearanceByAddress', getProbeByAddress),
  );
  yield* takeEvery(
    actions.updateProbeInfoByBluetooth,
    withErrorLogging('Error updateProbeInfoByBluetooth', updateProbeInfoByBluetooth),
  );
  yield* fork(watchLatestProbeData);
  yield* fork(latestSessionsSaga);
}
