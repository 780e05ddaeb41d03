import { useEffect } from 'react';
import { watchAppliances } from '@/devices/alerts/changes/watchAppliances';
import { getStore } from '@/state/access/store';

export function useSmartDeviceEvent(): void {
  useEffect(() => watchAppliances(getStore()), []);
}
