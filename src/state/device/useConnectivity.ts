import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { isAwaitingKey } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import { createConnectivity } from './connectivity';
import { accessoriesProbesSelector } from './probeSelectors';
import { featureCompatibilitiesSelector, uniqueDevicesSelector } from './selectors';

type Connectivity = ReturnType<typeof createConnectivity>;

function withoutCook(processes: Record<string, CookProcess>, id: string | undefined) {
  if (!id || !(id in processes)) return processes;
  const { [id]: _, ...others } = processes;
  return others;
}

/** Answers at this moment, for workers and for what a press does. The cook that asks isn't in its own way. */
export function connectivityOf(state: RootState, modelNumber: string, askingCookId?: string): Connectivity {
  return createConnectivity(modelNumber, {
    devices: uniqueDevicesSelector(state),
    probes: accessoriesProbesSelector(state),
    processes: withoutCook(uniqueProcessesSelector(state), askingCookId),
    clientStatus: clientStatusSelector(state),
    isPresenceAwaited: isPresenceAwaitedSelector(state),
    compatibilities: featureCompatibilitiesSelector(state),
    appVersion: state.App.deviceInfo.APP_VERSION,
    isAwaitingKey: (deviceId) => isAwaitingKey(state, { deviceId, guidedId: askingCookId }),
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
  askingCookId?: string,
): Answer {
  return useAppSelector((state) => ask(connectivityOf(state, modelNumber, askingCookId)), shallowEqual);
}
