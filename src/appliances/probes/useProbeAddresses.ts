import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/state/access/hooks';
import { getRegisteredProbes } from '@/state/device/registeredProbes';

/** A hub's own probes, by number. Their readings draw nothing. */
export const useProbeAddresses = (deviceId: string): string[] =>
  useAppSelector(
    (state) => getRegisteredProbes(state, { deviceId }).map(({ address = '' }) => address),
    shallowEqual,
  );
