import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { createConnectivity } from './connectivity';
import { accessoriesProbesSelector } from './probeSelectors';
import { featureCompatibilitiesSelector, uniqueDevicesSelector } from './selectors';

/** Answers whether appliances of one model, and their probes, can be used now. */
export function useConnectivity(modelNumber: string) {
  const devices = useAppSelector(uniqueDevicesSelector);
  const probes = useAppSelector(accessoriesProbesSelector);
  const processes = useAppSelector(uniqueProcessesSelector);
  const clientStatus = useAppSelector(clientStatusSelector);
  const compatibilities = useAppSelector(featureCompatibilitiesSelector);
  const appVersion = useAppSelector((state) => state.App.deviceInfo.APP_VERSION);
  return useMemo(
    () =>
      createConnectivity(modelNumber, {
        devices,
        probes,
        processes,
        clientStatus,
        compatibilities,
        appVersion,
      }),
    [modelNumber, devices, probes, processes, clientStatus, compatibilities, appVersion],
  );
}
