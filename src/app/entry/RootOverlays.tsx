import { type PropsWithChildren, Suspense } from 'react';
import { splash } from '@/platform/splash';
import { useAppSelector } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { lazyView } from '@/ui/design/controls/lazyView';
import { StatusBar } from '@/ui/design/theme/StatusBar';
import { Guarded } from '@/ui/shared/fetch/Guarded';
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

/** One that can't be drawn would take the screens with it. */
const Overlay = ({ children }: PropsWithChildren) => (
  <Guarded>
    <Suspense>{children}</Suspense>
  </Guarded>
);

/** What lives beside the screens for the whole run. Only the status bar is there from the start. */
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
