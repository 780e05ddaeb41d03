import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { AmbientTemperatureEnum, selectAmbientSettingsByDeviceId } from '@/state/ambientSettings/slice';
import { useFlag } from '@/state/featureFlags/useFlag';

/**
 * Returns whether to show the ambient temperature of a hub's probes. Always true if the app doesn't offer this setting.
 */
export function useAmbientSettings(deviceId: string) {
  const hasChoice = useFlag('ambientSettings');
  const setting = useAppSelector((state) => selectAmbientSettingsByDeviceId(state, deviceId));
  const showAmbientTemperature = !hasChoice || setting?.ambientTemperature === AmbientTemperatureEnum.Show;
  return useMemo(() => ({ showAmbientTemperature }), [showAmbientTemperature]);
}
