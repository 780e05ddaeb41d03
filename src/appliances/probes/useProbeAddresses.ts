import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { getRegisteredProbes } from '@/state/device/registeredProbes';

/** Returns the addresses of a hub's registered probes, sorted by number. New readings don't cause a render. */
export const useProbeAddresses = (deviceId: string): string[] =>
  useAppSelector(
    (state) => getRegisteredProbes(state, { deviceId }).map(({ address = '' }) => address),
    shallowEqual,
  );
