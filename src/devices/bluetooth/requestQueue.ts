import type { Task } from 'redux-saga';
import { cancel, delay, fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { passTime } from '@/state/access/passTime';
import { takeInTurn } from '@/state/access/takeInTurn';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import type { BleRequest } from '@/state/bluetooth/types';
import { handleBleRequest, settle } from './operations';

/** Appliances need it to get ready for the next operation. */
const PAUSE_MS = 200;

/** What waits for one peripheral, in order. An absent request is passed over. */
interface Queue {
  requests: (BleRequest | undefined)[];
  worker?: Task;
}

function* getQueueKey(request: BleRequest | undefined): SagaGenerator<string> {
  const { deviceId = '' } = request ?? {};
  const devices = yield* select(btUniqueDeviceSelector);
  return devices[deviceId]?.peripheral?.id || deviceId;
}

/** The next in order, but not a question of the app's own while somebody wants something. */
function takeNext(requests: Queue['requests']): BleRequest | undefined {
  const urgent = requests.findIndex((request) => !request?.canWait);
  return requests.splice(Math.max(urgent, 0), 1)[0];
}

/** Carries out what waits for one peripheral, one by one. */
function* processPeripheralQueue({ requests }: Queue) {
  while (requests.length > 0) {
    const request = takeNext(requests);
    if (!request || (yield* settle(request))) continue;
    try {
      yield* handleBleRequest(request);
    } catch (error) {
      workerLog.error(`Bluetooth ${request.request} of ${request.deviceId} failed:`, error);
    }
    yield* passTime(PAUSE_MS);
  }
}

/** Spreads the requests over a queue for each peripheral. No appliance waits for another. */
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
 * Starts and stops the intake of requests. What waits or runs when it stops is dropped without a word. With a
 * peripheral's id only that one's queue is meant: an appliance that is disconnected takes no commands of others along.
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

/** Passes discoveries on, at most one in `every` milliseconds: phones report many more than lists can draw. */
export const watchBlePeripherals = (every = 50) =>
  takeInTurn(actions.handleDiscoverPeripheral, function* ({ payload }) {
    yield* put(actions.addPeripheral(payload));
    if (every > 0) yield* delay(every);
  });
