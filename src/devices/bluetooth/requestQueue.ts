import type { Task } from 'redux-saga';
import { cancel, delay, fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { takeInTurn } from '@/state/access/takeInTurn';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import type { BleRequest } from '@/state/bluetooth/types';
import { completeWithoutOperation, handleBleRequest } from './operations';

/** Pause that appliances need between two operations. */
const PAUSE_MS = 200;

/** Waiting requests of one peripheral, in order. Undefined requests are skipped. */
interface Queue {
  requests: (BleRequest | undefined)[];
  worker?: Task;
}

function* getQueueKey(request: BleRequest | undefined): SagaGenerator<string> {
  const { deviceId = '' } = request ?? {};
  const devices = yield* select(btUniqueDeviceSelector);
  return devices[deviceId]?.peripheral?.id || deviceId;
}

/** Removes and returns the next request. The user's requests come before the app's own. */
function takeNext(requests: Queue['requests']): BleRequest | undefined {
  const urgent = requests.findIndex((request) => !request?.canWait);
  return requests.splice(Math.max(urgent, 0), 1)[0];
}

function* processPeripheralQueue({ requests }: Queue) {
  while (requests.length > 0) {
    const request = takeNext(requests);
    if (!request || (yield* completeWithoutOperation(request))) continue;
    try {
      yield* handleBleRequest(request);
    } catch (error) {
      workerLog.error(`Bluetooth ${request.request} of ${request.deviceId} failed:`, error);
    }
    yield* backgroundDelay(PAUSE_MS);
  }
}

/** Sorts requests into one queue per peripheral, so that no appliance waits for another. */
function* watchBleRequests(queues: Map<string, Queue>, closed: ReadonlySet<string>) {
  try {
    yield* takeInTurn(actions.request, function* ({ payload }) {
      const key = yield* getQueueKey(payload);
      if (closed.has(key)) return;
      const queue = queues.get(key) ?? { requests: [] };
      queues.set(key, queue);
      queue.requests.push(payload);
      if (!queue.worker?.isRunning()) queue.worker = yield* fork(processPeripheralQueue, queue);
    });
  } catch (error) {
    workerLog.error('watchBleRequests error:', error);
  }
}

/**
 * Starts and stops the handling of requests. Stopping drops all waiting and running requests, and reports no outcome
 * for them. With a peripheral's ID, only the requests of that peripheral are affected.
 */
export function* bleRequestSaga() {
  let intake: Task | undefined;
  let queues = new Map<string, Queue>();
  const closed = new Set<string>();

  yield* takeEvery(actions.stopWatchBleRequests, function* ({ payload }) {
    if (!payload) {
      if (intake) yield* cancel(intake);
      return;
    }
    closed.add(payload.peripheralId);
    const worker = queues.get(payload.peripheralId)?.worker;
    queues.delete(payload.peripheralId);
    if (worker) yield* cancel(worker);
  });

  yield* takeEvery(actions.startWatchBleRequests, function* ({ payload }) {
    if (payload) {
      closed.delete(payload.peripheralId);
      if (intake?.isRunning()) return;
    }
    if (intake) yield* cancel(intake);
    closed.clear();
    queues = new Map();
    intake = yield* fork(watchBleRequests, queues, closed);
  });
}

/**
 * Adds discovered peripherals to the state, at most one every `every` milliseconds. Phones report many more than lists
 * can render.
 */
export const watchBlePeripherals = (every = 50) =>
  takeInTurn(actions.handleDiscoverPeripheral, function* ({ payload }) {
    yield* put(actions.addPeripheral(payload));
    if (every > 0) yield* delay(every);
  });
