import { fork, takeEvery } from 'typed-redux-saga';
import { guarded } from '@/state/access/guarded';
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

/** Single commands to appliances, and what is known of their probes and cooks. */
export function* deviceCommandSaga() {
  yield* takeEvery(actions.deviceSetCommand, deviceSetCommand);
  yield* takeEvery(actions.factoryReset, factoryReset);
  yield* takeEvery(actions.registerProbe, registerProbe);
  yield* takeEvery(actions.updateSystem, guarded('updateSystem saga error: ', updateSystem));
  yield* takeEvery(actions.setDeviceName, guarded('Error setting device name', setDeviceName));
  yield* takeEvery(
    actions.getProbeDockedList,
    guarded('getProbeDockedList saga error: ', getProbeDockedList),
  );
  yield* takeEvery(actions.updateProbeName, guarded('Error updating the probe name', updateProbeName));
  yield* takeEvery(
    actions.getProbeByAddress,
    guarded('Error update probe appearanceByAddress', getProbeByAddress),
  );
  yield* takeEvery(
    actions.updateProbeInfoByBluetooth,
    guarded('Error updateProbeInfoByBluetooth', updateProbeInfoByBluetooth),
  );
  yield* fork(watchLatestProbeData);
  yield* fork(latestSessionsSaga);
}
