import { Suspense, useEffect, useSyncExternalStore } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { lazyView } from '@/ui/design/controls/lazyView';
import { Guarded } from '@/ui/shared/fetch/Guarded';
import { leftCooks } from './leftCooks';

const SetDeviceModal = lazyView(async () => ({
  default: (await import('./SetDeviceModal')).SetDeviceModal,
}));

/** Asks for the press on the cooker when the user has left the cooker's screen meanwhile. */
export function CooksOnTheirWay() {
  const cooks = useSyncExternalStore(leftCooks.subscribe, leftCooks.get, leftCooks.get);
  const userId = useAppSelector(userIdSelector);
  // The next account has sent nothing, and must not have it in its history.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is cleared when the person leaves
  useEffect(() => leftCooks.clear, [userId]);
  return cooks.map((cook) => {
    const forget = () => leftCooks.remove(cook.deviceId);
    return (
      <Guarded key={cook.checkCommand}>
        <Suspense>
          <SetDeviceModal {...cook} onSuccess={forget} onClosed={forget} />
        </Suspense>
      </Guarded>
    );
  });
}
