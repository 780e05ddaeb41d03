import { thermometerTypes } from '@/base/catalogue/appliances';
import { probeSelector } from '@/state/device/probeSelectors';
import { modelNumberSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

/**
 * Returns the appliance's ID if it is a hub. Undefined for hubs that were removed, and for ovens, which never report a
 * probe as lost.
 */
const findHub = (state: RootState, deviceId: string | undefined) =>
  thermometerTypes.includes(modelNumberSelector(state, { deviceId })) ? deviceId : undefined;

/**
 * Returns the part of a hub's report on a probe that the app may use. Several hubs may have registered the probe, but
 * only one may report it as lost: the hub that cooks with the probe. Without a cook, it is the hub that last received
 * the probe's signal or had the probe in its dock.
 */
export function filterProbeReport(
  state: RootState,
  report: ProbeRecord,
  deviceId: string,
): ProbeRecord | undefined {
  const { is_active, ...readings } = report;
  if (is_active === undefined) return report;
  const { address: probeAddress = '', dock_number } = readings;
  const cookingHub = findHub(state, getProbeSession(uniqueProcessesSelector(state), probeAddress)?.deviceId);
  if (is_active || dock_number) {
    const receivedReadings = { ...readings, heardBy: deviceId };
    return cookingHub && cookingHub !== deviceId ? receivedReadings : { ...receivedReadings, is_active };
  }
  const activeHub = cookingHub ?? findHub(state, probeSelector(state, { probeAddress })?.heardBy);
  return activeHub && activeHub !== deviceId ? undefined : report;
}
