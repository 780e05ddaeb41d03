import { useEffect } from 'react';
import { watchProbeSteps } from '@/cooking/guided/engine/thermometer/watchProbeSteps';
import { getStore } from '@/state/access/store';

export function useThermometerEventProcessor(): void {
  useEffect(() => watchProbeSteps(getStore()), []);
}
