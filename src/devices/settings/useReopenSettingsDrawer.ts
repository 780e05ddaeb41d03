import { useFocusEffect } from '@react-navigation/native';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStable } from '@/ui/shared/useStable';

export interface ReopenParams {
  deviceId?: string;
  reopenSettingsDrawer?: boolean;
}

/** A person who comes back from the page that an appliance's settings led to finds the settings open again. */
export function useReopenSettingsDrawer({ deviceId, reopenSettingsDrawer }: ReopenParams): void {
  const { setParams } = useAppNavigation();
  // Asked only when the screen comes into view: the wish is noted while it still shows.
  useFocusEffect(
    useStable(() => {
      if (!reopenSettingsDrawer || !deviceId) return;
      setParams({ reopenSettingsDrawer: undefined });
      requestAnimationFrame(() => modalPortal.show('DeviceSettingsDrawer', { deviceId }));
    }),
  );
}
