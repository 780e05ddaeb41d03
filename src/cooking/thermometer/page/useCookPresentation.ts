import type { ProbeCook } from '@/cooking/thermometer/state/cookFacts';
import { useThermometerActiveCookProgress } from '@/cooking/thermometer/state/cookProgress';
import { useThermometerCookState } from '@/cooking/thermometer/state/useThermometerCookState';
import { getCookPresentation } from './presentation';
import { useProbeErrorState } from './useProbeErrorState';
import { useWifiDisconnectionWarning } from './useWifiDisconnectionWarning';

/** State, progress and texts of a probe's cook. Its page and its card both use this, so that they agree. */
export function useCookPresentation({ deviceId, probeAddress, sessionId }: ProbeCook) {
  const cook = useThermometerCookState({ deviceId, probeAddress, sessionId });
  const errors = useProbeErrorState({ probeAddress, sessionId });
  const wifi = useWifiDisconnectionWarning({ deviceId, sessionId });
  const progress = useThermometerActiveCookProgress({
    ...cook,
    initialInternalTemp: cook.recordedInternalTemp,
  });
  return { cook, wifi, progress, presentation: getCookPresentation({ ...cook, ...errors, ...wifi }) };
}
