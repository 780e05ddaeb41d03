import { type PropsWithChildren, Suspense } from 'react';
import { splash } from '@/platform/splash';
import { useAppSelector } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { lazyView } from '@/ui/design/controls/lazyView';
import { StatusBar } from '@/ui/design/theme/StatusBar';
import { RetryingErrorBoundary } from '@/ui/shared/fetch/RetryingErrorBoundary';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const GlobalModal = lazyView(async () => {
  await splash.usable;
  return import('@/app/overlays/GlobalModal');
});
const SharedDeviceSubscriptions = lazyView(async () => {
  await splash.usable;
  return import('@/app/overlays/SharedDeviceSubscriptions');
});

const GlobalError = lazyView(async () => {
  await splash.usable;
  return import('@/app/overlays/GlobalError');
});
const ProcessErrorDrawers = lazyView(async () => {
  await splash.usable;
  return import('@/app/overlays/ProcessErrorDrawers');
});

const showRegisterProbe = (deviceId: string) => modalPortal.show('RegisterProbeModal', { deviceId }).promise;

/** Renders an overlay. If that fails, the screens continue to work. */
const Overlay = ({ children }: PropsWithChildren) => (
  <RetryingErrorBoundary>
    <Suspense>{children}</Suspense>
  </RetryingErrorBoundary>
);

/**
 * Views that belong to no single screen, such as the status bar and alerts. All but the status bar load once the first
 * screen can be used.
 */
export function RootOverlays() {
  const isSignedIn = useAppSelector((state) => !checkEmptyUser(userSelector(state)));
  return (
    <>
      <StatusBar />
      <Overlay>
        <GlobalError />
      </Overlay>
      <Overlay>
        <GlobalModal showRegisterProbe={showRegisterProbe} />
      </Overlay>
      <Overlay>{isSignedIn && <SharedDeviceSubscriptions />}</Overlay>
      <Overlay>
        <ProcessErrorDrawers />
      </Overlay>
    </>
  );
}
