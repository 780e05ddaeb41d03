import { thermometerTypes } from '@/base/catalogue/appliances';
import { probeSelector } from '@/state/device/probeSelectors';
import { modelNumberSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

/** Nothing for a hub that was removed, and for ovens, which tell only of probes that they hear. */
const findHub = (state: RootState, deviceId: string | undefined) =>
  thermometerTypes.includes(modelNumberSelector(state, { deviceId })) ? deviceId : undefined;

/**
 * What counts of an appliance's report on a probe, which several hubs may have registered. Whether it is lost says the hub that cooks with it, or
 * else the last one that heard or held it: another one that doesn't hear it knows nothing of it.
 */
export function hearProbe(state: RootState, report: ProbeRecord, deviceId: string): ProbeRecord | undefined {
  const { is_active, ...readings } = report;
  if (is_active === undefined) return report;
  const { address: probeAddress = '', dock_number } = readings;
  const cookingHub = findHub(state, getProbeSession(uniqueProcessesSelector(state), probeAddress)?.deviceId);
  if (is_active || dock_number) {
    const heard = { ...readings, heardBy: deviceId };
    return cookingHub && cookingHub !== deviceId ? heard : { ...heard, is_active };
  }
  const keeper = cookingHub ?? findHub(state, probeSelector(state, { probeAddress })?.heardBy);
  return keeper && keeper !== deviceId ? undefined : report;
}
