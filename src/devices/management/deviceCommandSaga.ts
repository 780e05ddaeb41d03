import type { ActionCreatorWithPayload, PayloadAction } from '@reduxjs/toolkit';
import { fork, type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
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

/** Serves every action of a kind, each on its own; one that fails ends none of the others. */
function* serve<Payload>(
  creator: ActionCreatorWithPayload<Payload>,
  worker: (action: PayloadAction<Payload>) => SagaGenerator<unknown>,
) {
  yield* takeEvery(creator, function* (action: PayloadAction<Payload>) {
    try {
      yield* worker(action);
    } catch (error) {
      workerLog.error(`${creator.type} saga error:`, error);
    }
  });
}

/** Single commands to appliances, and what is known of their probes and cooks. */
export function* deviceCommandSaga() {
  yield* serve(actions.deviceSetCommand, deviceSetCommand);
  yield* serve(actions.updateSystem, updateSystem);
  yield* serve(actions.setDeviceName, setDeviceName);
  yield* serve(actions.factoryReset, factoryReset);
  yield* serve(actions.getProbeDockedList, getProbeDockedList);
  yield* serve(actions.registerProbe, registerProbe);
  yield* serve(actions.updateProbeName, updateProbeName);
  yield* serve(actions.getProbeByAddress, getProbeByAddress);
  yield* serve(actions.updateProbeInfoByBluetooth, updateProbeInfoByBluetooth);
  yield* fork(watchLatestProbeData);
  yield* fork(latestSessionsSaga);
}
