import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { isAwaitingStartButton } from '@/state/process/cookOwner';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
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

/**
 * Returns the current connectivity of a model, for workers and event handlers. An appliance that is only in use by the
 * cook `ownCookId` counts as free.
 */
export function getConnectivity(state: RootState, modelNumber: string, ownCookId?: string): Connectivity {
  return createConnectivity(modelNumber, {
    devices: uniqueDevicesSelector(state),
    probes: accessoriesProbesSelector(state),
    processes: withoutCook(uniqueProcessesSelector(state), ownCookId),
    clientStatus: clientStatusSelector(state),
    isPresenceAwaited: isPresenceAwaitedSelector(state),
    compatibilities: featureCompatibilitiesSelector(state),
    appVersion: state.App.deviceInfo.APP_VERSION,
    isAwaitingStartButton: (deviceId) => isAwaitingStartButton(state, { deviceId, guidedId: ownCookId }),
  });
}

/**
 * Selects whether appliances of one model, or their probes, can be used. Example:
 *     useConnectivity(modelNumber, ({ getProbeStatus }) => getProbeStatus(hubId, address))
 * The view renders again only if the result of `select` changes, not with every reading. The result may also be a list
 * or a record.
 */
export function useConnectivity<Answer>(
  modelNumber: string,
  select: (connectivity: Connectivity) => Answer,
  ownCookId?: string,
): Answer {
  return useAppSelector((state) => select(getConnectivity(state, modelNumber, ownCookId)), shallowEqual);
}
