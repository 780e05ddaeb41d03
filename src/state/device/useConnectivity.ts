import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import { createConnectivity } from './connectivity';
import { accessoriesProbesSelector } from './probeSelectors';
import { featureCompatibilitiesSelector, uniqueDevicesSelector } from './selectors';

type Connectivity = ReturnType<typeof createConnectivity>;

/** Answers at this moment, for workers and for what a press does. */
export function connectivityOf(state: RootState, modelNumber: string): Connectivity {
  return createConnectivity(modelNumber, {
    devices: uniqueDevicesSelector(state),
    probes: accessoriesProbesSelector(state),
    processes: uniqueProcessesSelector(state),
    clientStatus: clientStatusSelector(state),
    isPresenceAwaited: isPresenceAwaitedSelector(state),
    compatibilities: featureCompatibilitiesSelector(state),
    appVersion: state.App.deviceInfo.APP_VERSION,
  });
}

/**
 * Whether appliances of one model, and their probes, can be used now. A view asks its whole question in `ask`, as in
 * `({ getProbeStatus }) => getProbeStatus(hubId, address)`, and is drawn again when the answer changes, not with
 * every reading. An answer may be a list or a record of answers.
 */
export function useConnectivity<Answer>(
  modelNumber: string,
  ask: (connectivity: Connectivity) => Answer,
): Answer {
  return useAppSelector((state) => ask(connectivityOf(state, modelNumber)), shallowEqual);
}
