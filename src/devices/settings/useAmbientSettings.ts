import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { AmbientTemperatureEnum, selectAmbientSettingsByDeviceId } from '@/state/ambientSettings/slice';
import { useFlag } from '@/state/featureFlags/useFlag';

/** What the user chose to see of a hub's probes. An app that doesn't offer the choice shows everything. */
export function useAmbientSettings(deviceId: string) {
  const hasChoice = useFlag('ambientSettings');
  const setting = useAppSelector((state) => selectAmbientSettingsByDeviceId(state, deviceId));
  const showAmbientTemperature = !hasChoice || setting?.ambientTemperature === AmbientTemperatureEnum.Show;
  return useMemo(() => ({ showAmbientTemperature }), [showAmbientTemperature]);
}
