import { shallowEqual } from 'react-redux';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { LEGACY_REGISTER_PROBE_LIMIT, REGISTER_PROBE_LIMIT } from '@/base/catalogue/probes';
import { useAppSelector } from '@/state/access/hooks';
import { isHubReachableSelector } from './reachability';
import { getRegisteredProbes } from './registeredProbes';
import { useFeatureCompatibility } from './useFeatureCompatibility';

/** Whether a thermometer hub is reachable, and the probes that are registered with it. */
export function useSmartThermometer({ deviceId }: { deviceId: string }) {
  const { isFeatureSupported } = useFeatureCompatibility();
  const isConnected = useAppSelector((state) => isHubReachableSelector(state, { deviceId }));
  // Compare the probes one by one, so that readings of other probes don't render the view again.
  const sortedProbes = useAppSelector((state) => getRegisteredProbes(state, { deviceId }), shallowEqual);

  const hasProbeLimit = isFeatureSupported({ feature: FeatureCompatibilityNameEnum.ProbeLimit, deviceId });
  return {
    isConnected,
    registeredList: sortedProbes,
    sortedProbes,
    registeredProbeLimit: hasProbeLimit ? REGISTER_PROBE_LIMIT : LEGACY_REGISTER_PROBE_LIMIT,
  };
}
