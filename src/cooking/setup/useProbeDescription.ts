import { formatTemperature } from '@/i18n/formatTemperature';
import { useAppSelector } from '@/state/access/hooks';
import { probeHubNameSelector } from '@/state/device/docks';
import { probeInternalTempSelector, probeIsActiveSelector } from '@/state/device/probeSelectors';
import type { ProbeRecord } from '@/state/device/types';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';

/** Returns the probe's hub and current temperature, to tell apart probes with the same number. */
export function useProbeDescription(probeAddress: string | undefined): string | undefined {
  const props = { probeAddress };
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const hubName = useAppSelector((state) => probeHubNameSelector(state, props));
  const temp = useAppSelector((state) =>
    probeIsActiveSelector(state, props) ? probeInternalTempSelector(state, props) : undefined,
  );
  if (!hubName || temp === undefined) return hubName;
  return `${hubName} • ${formatTemperature({ temp, tempUnit })}`;
}

/** `useProbeDescription` for a list of found probes. Undefined unless there is exactly one. */
export const useFoundProbeDescription = (probes: readonly ProbeRecord[]): string | undefined =>
  useProbeDescription(probes.length === 1 ? probes[0]?.address : undefined);
