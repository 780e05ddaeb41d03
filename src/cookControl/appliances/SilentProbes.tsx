import { useEffect } from 'react';
import { useAppDispatch } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceActionCreators } from '@/state/device/actions';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { isProbeUsedInToafSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';

/** A probe that has said nothing for longer is no longer there. */
const SILENCE_SEC = 60;

interface Props {
  /** A hub that can't be reached. */
  deviceId: string;
  isBluetoothAvailable: boolean;
}

/** Puts out the hub's probes that nobody hears any more. A view of its own, so that its clock draws nothing. */
export function SilentProbes({ deviceId, isBluetoothAvailable }: Props) {
  const dispatch = useAppDispatch();
  const now = useActiveClock(true);
  useEffect(() => {
    if (now === undefined) return;
    const state = getStore().getState();
    const facts = { devices: uniqueDevicesSelector(state), processes: uniqueProcessesSelector(state) };
    for (const { address, is_active, time_stamp = 0 } of getRegisteredProbes(state, { deviceId })) {
      const isSilent = !isBluetoothAvailable || Math.floor(now / 1000) - time_stamp > SILENCE_SEC;
      // An oven hears its probe itself.
      if (!address || !is_active || !isSilent || isProbeUsedInToafSession(facts, { address, deviceId }))
        continue;
      dispatch(deviceActionCreators.updateProbe({ probeAddress: address, probe: { is_active: false } }));
    }
  }, [now, dispatch, deviceId, isBluetoothAvailable]);
  return null;
}
