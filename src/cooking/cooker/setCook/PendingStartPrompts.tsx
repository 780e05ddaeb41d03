import { Suspense, useEffect, useSyncExternalStore } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { lazyView } from '@/ui/design/controls/lazyView';
import { RetryingErrorBoundary } from '@/ui/shared/fetch/RetryingErrorBoundary';
import { pendingCooks } from './pendingCooks';

const SetDeviceModal = lazyView(async () => ({
  default: (await import('./SetDeviceModal')).SetDeviceModal,
}));

/** Asks the user to press Start on a cooker whose screen they left after sending a cook. */
export function PendingStartPrompts() {
  const cooks = useSyncExternalStore(pendingCooks.subscribe, pendingCooks.get, pendingCooks.get);
  const userId = useAppSelector(userIdSelector);
  // Clear the list when the account changes. Otherwise the cooks would enter the next user's history.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the list is cleared when the user changes
  useEffect(() => pendingCooks.clear, [userId]);
  return cooks.map((cook) => {
    const forget = () => pendingCooks.remove(cook.deviceId);
    return (
      <RetryingErrorBoundary key={cook.checkCommand}>
        <Suspense>
          <SetDeviceModal {...cook} onSuccess={forget} onClosed={forget} />
        </Suspense>
      </RetryingErrorBoundary>
    );
  });
}
