import { useState } from 'react';
import { hasBegunSelector } from '@/cooking/cooker/setCook/useSentCook';
import { useAppSelector } from '@/state/access/hooks';
import { deviceStateSelector } from '@/state/device/selectors';
import { useHideWhen } from '@/ui/design/controls/drawer/dialogHide';

/**
 * Closes the dialog when the cooker's cook ends or another one begins, as from another phone: what is chosen for the one
 * would change the other, or only seem to.
 */
export function useHideWithCook(deviceId = ''): void {
  const running = useAppSelector((state) =>
    hasBegunSelector(state, { deviceId })
      ? String(deviceStateSelector(state, { deviceId })?.session_id ?? '')
      : undefined,
  );
  const [cook] = useState(running);
  useHideWhen(running !== cook);
}
