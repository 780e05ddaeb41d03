import { useFocusEffect } from '@react-navigation/native';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';

export interface ReopenParams {
  deviceId?: string;
  reopenSettingsDrawer?: boolean;
}

/** Reopens the settings of an appliance when the user returns from a page that was opened from them. */
export function useReopenSettingsDrawer({ deviceId, reopenSettingsDrawer }: ReopenParams): void {
  const { setParams } = useAppNavigation();
  // Check the parameter only when the page comes into view. It is set while the page is still visible, just before
  // another one opens.
  useFocusEffect(
    useStableCallback(() => {
      if (!reopenSettingsDrawer || !deviceId) return;
      setParams({ reopenSettingsDrawer: undefined });
      requestAnimationFrame(() => modalPortal.show('DeviceSettingsDrawer', { deviceId }));
    }),
  );
}
