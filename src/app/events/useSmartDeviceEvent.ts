import { useEffect } from 'react';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { isRecent } from '@/base/time/isRecent';
import { type AppStore, getStore } from '@/state/access/store';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import { devicesByModelNumberSelector } from '@/state/device/selectors';
import { errorNotificationsSelector } from '@/state/globalError/selectors';
import type { ErrorNotificationEntry, ProbeWarning } from '@/state/globalError/types';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators as actions, type QueuedAlert } from '@/state/smartDevice/actions';
import { watchState } from './watchState';

const hubsSelector = (state: RootState) =>
  devicesByModelNumberSelector(state, { modelNumberList: thermometerTypes });
const systemAlertsSelector = (state: RootState) => errorNotificationsSelector(state).systemAlerts;
const warningsSelector = (state: RootState) => errorNotificationsSelector(state).warnings;

/** Tells the alert workers what changed. A list that holds the same records as before has nothing to tell. */
function watchModels(store: AppStore, modelNumberList: readonly string[]): () => void {
  return watchState(
    store,
    (state) => devicesByModelNumberSelector(state, { modelNumberList }),
    (devices, prevDevices) => store.dispatch(actions.handleNewDevicesData({ devices, prevDevices })),
  );
}

/** The alerts of the user's own hubs. */
function getHubAlerts(state: RootState): QueuedAlert[] {
  const hubIds = new Set(hubsSelector(state).map(({ device_id }) => device_id));
  return systemAlertsSelector(state).filter(({ deviceId }) => hubIds.has(deviceId));
}

/** The warnings of known probes, each with its probe's address. */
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

/** An appliance may repeat an alert, and tells it over both links. After this time it is news again. */
const NEWS_MS = 5 * 60_000;

/**
 * Hands a queue to its worker, which handles the first entry and takes it off; that hands over the rest. The same
 * entries are not handed over twice, as each time would take another one off.
 */
function watchQueue(
  store: AppStore,
  queue: (state: RootState) => unknown,
  causes: ((state: RootState) => unknown)[],
  select: (state: RootState) => QueuedAlert[],
  hand: (alerts: QueuedAlert[], previous: QueuedAlert[]) => void,
): () => void {
  let handedQueue: unknown;
  // The last one that was handled, also while nothing waits.
  let last: QueuedAlert[] = [];
  let lastAt = 0;
  const check = () => {
    const state = store.getState();
    const alerts = select(state);
    if (alerts.length === 0 || queue(state) === handedQueue) return;
    handedQueue = queue(state);
    const now = Date.now();
    const previous = isRecent(lastAt, NEWS_MS, now) ? last : [];
    last = alerts;
    lastAt = now;
    hand(alerts, previous);
  };
  const feeds = [queue, ...causes].map((cause) => watchState(store, cause, check));
  check();
  return () => {
    for (const stop of feeds) stop();
  };
}

export function watchAppliances(store: AppStore): () => void {
  const feeds = [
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
    for (const stop of feeds) stop();
  };
}

export function useSmartDeviceEvent(): void {
  useEffect(() => watchAppliances(getStore()), []);
}
