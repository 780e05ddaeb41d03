import { useEffect } from 'react';
import { useAppDispatch } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceActionCreators } from '@/state/device/actions';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { isProbeUsedInToafSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';

/** Time in seconds without a report after which a probe counts as inactive. */
const SILENCE_SEC = 60;

interface Props {
  /** Id of a hub that is disconnected. */
  deviceId: string;
  isBluetoothAvailable: boolean;
}

/**
 * Marks the hub's probes as inactive when they stop reporting. This is a separate component, so that its clock
 * re-renders nothing else.
 */
export function SilentProbeDetector({ deviceId, isBluetoothAvailable }: Props) {
  const dispatch = useAppDispatch();
  const now = useActiveClock(true);
  useEffect(() => {
    if (now === undefined) return;
    const state = getStore().getState();
    const cookData = { devices: uniqueDevicesSelector(state), processes: uniqueProcessesSelector(state) };
    for (const { address, is_active, time_stamp = 0 } of getRegisteredProbes(state, { deviceId })) {
      const isSilent = !isBluetoothAvailable || Math.floor(now / 1000) - time_stamp > SILENCE_SEC;
      // Skip probes that an oven cooks with. They report to the oven, so it is normal that this hub has no recent
      // report.
      if (!address || !is_active || !isSilent || isProbeUsedInToafSession(cookData, { address, deviceId }))
        continue;
      dispatch(deviceActionCreators.updateProbe({ probeAddress: address, probe: { is_active: false } }));
    }
  }, [now, dispatch, deviceId, isBluetoothAvailable]);
  return null;
}
