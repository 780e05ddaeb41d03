import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { isRecent } from '@/base/time/isRecent';
import type { AppStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { devicesByModelNumberSelector } from '@/state/device/selectors';
import { errorNotificationsSelector } from '@/state/globalError/selectors';
import type { ErrorNotificationEntry, ProbeWarning } from '@/state/globalError/types';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators as actions, type QueuedAlert } from '@/state/smartDevice/actions';

const hubsSelector = (state: RootState) =>
  devicesByModelNumberSelector(state, { modelNumberList: thermometerTypes });
const systemAlertsSelector = (state: RootState) => errorNotificationsSelector(state).systemAlerts;
const warningsSelector = (state: RootState) => errorNotificationsSelector(state).warnings;

/** Passes changes of appliances to the alert workers. */
function watchModels(store: AppStore, modelNumberList: readonly string[]): () => void {
  return watchState(
    store,
    (state) => devicesByModelNumberSelector(state, { modelNumberList }),
    (devices, prevDevices) => store.dispatch(actions.handleNewDevicesData({ devices, prevDevices })),
  );
}

/** Returns the queued alerts of hubs. Leaves out alerts of hubs that the app doesn't have. */
function getHubAlerts(state: RootState): QueuedAlert[] {
  const hubIds = new Set(hubsSelector(state).map(({ device_id }) => device_id));
  return systemAlertsSelector(state).filter(({ deviceId }) => hubIds.has(deviceId));
}

/** Returns the warnings of known probes, with the address of each probe. */
function getProbeWarnings(state: RootState): QueuedAlert[] {
  const probes = accessoriesProbesSelector(state);
  const processes = uniqueProcessesSelector(state);
  const withAddress = ({ deviceId, data }: ErrorNotificationEntry<ProbeWarning>) => {
    const probe_address = data.probe_address || processes[data.session_id ?? '']?.probe_address;
    return { deviceId, data: { ...data, probe_address } };
  };
  return warningsSelector(state)
    .map(withAddress)
    .filter(({ data }) => data.probe_address && data.probe_address in probes);
}

/**
 * Time after which a repeated alert counts as new, in ms. Before that, it may be a copy that arrived by Bluetooth as
 * well as through the cloud.
 */
const REPEAT_WINDOW_MS = 5 * 60_000;

/**
 * Passes a queue of alerts to its worker, which handles and removes only the first alert. This changes the queue, so
 * this function then passes on the remaining alerts. An unchanged queue isn't passed on again, because the worker would
 * remove another alert. `causes` return the other parts of the state that `select` reads.
 */
function watchQueue(
  store: AppStore,
  queue: (state: RootState) => unknown,
  causes: ((state: RootState) => unknown)[],
  select: (state: RootState) => QueuedAlert[],
  passOn: (alerts: QueuedAlert[], previous: QueuedAlert[]) => void,
): () => void {
  let passedQueue: unknown;
  // The alerts that were passed on last. Kept while the queue is empty.
  let last: QueuedAlert[] = [];
  let lastAt = 0;
  const check = () => {
    const state = store.getState();
    const alerts = select(state);
    if (alerts.length === 0 || queue(state) === passedQueue) return;
    passedQueue = queue(state);
    const now = Date.now();
    const previous = isRecent(lastAt, REPEAT_WINDOW_MS, now) ? last : [];
    last = alerts;
    lastAt = now;
    passOn(alerts, previous);
  };
  const stops = [queue, ...causes].map((cause) => watchState(store, cause, check));
  check();
  return () => {
    for (const stop of stops) stop();
  };
}

/** Passes changes and alerts of appliances to the alert workers. Returns a function that stops watching. */
export function watchAppliances(store: AppStore): () => void {
  const stops = [
    watchModels(store, smartCookerTypes),
    watchModels(store, thermometerTypes),
    watchQueue(store, systemAlertsSelector, [hubsSelector], getHubAlerts, (alerts, prevAlerts) =>
      store.dispatch(actions.handleNotificationAlerts({ alerts, prevAlerts })),
    ),
    watchQueue(
      store,
      warningsSelector,
      [uniqueProcessesSelector, accessoriesProbesSelector],
      getProbeWarnings,
      (warnings, prevWarnings) =>
        store.dispatch(actions.handleNotificationWarnings({ warnings, prevWarnings })),
    ),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}
