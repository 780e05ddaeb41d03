import { Suspense } from 'react';
import { splash } from '@/platform/splash';
import { useAppSelector } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { lazyView } from '@/ui/design/controls/lazyView';
import { StatusBar } from '@/ui/design/theme/StatusBar';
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

/** What lives beside the screens for the whole run. Only the status bar is there from the start. */
export function RootOverlays() {
  const isSignedIn = useAppSelector((state) => !checkEmptyUser(userSelector(state)));
  return (
    <>
      <StatusBar />
      <Suspense>
        <GlobalError />
      </Suspense>
      <Suspense>
        <GlobalModal showRegisterProbe={showRegisterProbe} />
      </Suspense>
      <Suspense>{isSignedIn && <SharedDeviceSubscriptions />}</Suspense>
      <Suspense>
        <ProcessErrorDrawers />
      </Suspense>
    </>
  );
}
