import { type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { clockChanged } from '@/state/access/clock';
import { wifiActionCreators } from '@/state/wifi/actions';

let lastRefreshAt = 0;

/**
 * Returns when the app last started to ask all appliances for their state, in ms. Earlier reports may be out of date,
 * because the phone has been offline or asleep since.
 */
export const getLastRefreshAt = () => lastRefreshAt;

/** Appliances that haven't reported anything since the last refresh, although a worker has waited for their report. */
export const unresponsiveDevices = new Set<string>();

export function* trackRefreshes(): SagaGenerator<void> {
  lastRefreshAt = 0;
  unresponsiveDevices.clear();
  yield* takeEvery(clockChanged, ({ payload: changeMs }) => {
    lastRefreshAt += changeMs;
  });
  yield* takeEvery([wifiActionCreators.connectClient, wifiActionCreators.checkAllDevicesStatus], () => {
    lastRefreshAt = Date.now();
    unresponsiveDevices.clear();
  });
}
