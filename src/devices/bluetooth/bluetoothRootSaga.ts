/*
 * Links Bluetooth actions to the workers that carry them out. The root saga resets the scanner,
 * then registers one watcher after another. Registering doesn't block, so the list is finished at
 * once and the watchers run side by side as children of the root saga. When an action matches, its
 * worker runs inside a wrapper that catches errors; connectSaga and bleRequestSaga are forked
 * directly, outside that wrapper.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { fork, type SagaGenerator, takeEvery, takeLatest } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { connectSaga } from './connect';
import { disconnect, disconnectAll, disconnectAndTurnOffReconnect } from './disconnect';
import { fileTransfer } from './fileTransfer';
import { startNotification, stopNotification } from './notifications';
import { handleUpdateProbes } from './probeLists';
import { read, write } from './readAndWrite';
import { reboot } from './reboot';
import {
  handleDisconnectPeripheral,
  manualReconnect,
  reconnectAndSetup,
  reconnectBtForAll,
} from './reconnect';
import { bleRequestSaga } from './requestQueue';
import { scan, scanForDevice, scanForDeviceAndConnect, scanProbes, stopScan, turnOnBt } from './scan';
import { resetScanner } from './scanner';
import { writeCommand } from './writeCommand';

type Worker<Action> = (action: Action) => SagaGenerator<void>;

interface Creator<Action> {
  type: string;
  match(action: unknown): action is Action;
}

/** Returns the worker with error handling: an error is logged, and doesn't stop the other workers. */
const guard = <Action extends UnknownAction>(worker: Worker<Action>) =>
  function* (action: Action) {
    // A worker that takeLatest cancels ends through the generator's return, not through the catch,
    // so it leaves no error in the log.
    try {
      yield* worker(action);
    } catch (error) {
      workerLog.error(`${action.type} saga error:`, error);
    }
  };

/**
 * Lets runs overlap: a second read action starts its own worker while the first is still going.
 */
function* every<Action extends UnknownAction>(creator: Creator<Action>, worker: Worker<Action>) {
  yield* takeEvery(creator.match, guard(worker));
}

/**
 * Cancels the worker that is still running when the same kind of action comes again. Each creator
 * has its own watcher, so a stopScan action doesn't cancel the scan worker through this.
 */
function* latest<Action extends UnknownAction>(creator: Creator<Action>, worker: Worker<Action>) {
  yield* takeLatest(creator.match, guard(worker));
}

export function* bluetoothRootSaga() {
  resetScanner();
  yield* every(actions.handleDisconnectPeripheral, handleDisconnectPeripheral);
  yield* fork(bleRequestSaga);
  yield* every(actions.turnOnBt, turnOnBt);
  yield* latest(actions.scan, scan);
  yield* latest(actions.stopScan, stopScan);
  yield* latest(actions.scanProbes, scanProbes);
  yield* every(actions.scanForDeviceAndConnect, scanForDeviceAndConnect);
  yield* every(actions.scanForDevice, scanForDevice);
  yield* fork(connectSaga);
  yield* every(actions.reconnectAndSetup, reconnectAndSetup);
  yield* every(actions.disconnect, disconnect);
  yield* every(actions.disconnectAndTurnOffReconnect, disconnectAndTurnOffReconnect);
  yield* every(actions.disconnectAll, disconnectAll);
  yield* every(actions.read, read);
  yield* every(actions.write, write);
  yield* every(actions.writeCommand, writeCommand);
  // handleUpdateProbes takes the bare payload, unlike the workers that get the whole action.
  yield* every(actions.followList, ({ payload }) => handleUpdateProbes(payload));
  yield* every(actions.startNotification, startNotification);
  yield* every(actions.stopNotification, stopNotification);
  yield* every(actions.manualReconnect, manualReconnect);
  yield* latest(actions.reconnectBtForAll, reconnectBtForAll);
  yield* latest(actions.fileTransfer, fileTransfer);
  yield* latest(actions.reboot, reboot);
}
