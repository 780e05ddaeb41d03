import { useEffect, useRef } from 'react';
import { useIsActive } from '@/platform/appState/useIsActive';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cameraEnabledSelector } from '@/state/camera/selectors';
import { usePromise } from '@/state/hooks/usePromise';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';

/** Asks for the camera while a view that needs it is there, and says whether it may be used. `ask` does so once more. */
export function useCameraPermission() {
  const isActive = useIsActive();
  const isAllowed = useAppSelector(cameraEnabledSelector);
  const { error } = usePromise(useAppSelector((state) => state.Camera.requestCameraState));
  const { checkCameraPermission, requestCameraPermission } = useSliceActions('Camera');
  // Each request checks first: what was allowed once may be refused now.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a permission that was taken away is asked for again
  useEffect(() => {
    requestCameraPermission();
  }, [isAllowed, requestCameraPermission]);
  const own = useOwnDialog();
  const isExplained = useRef(false);
  // What the first request finds out begins a second one.
  useEffect(() => {
    if (!error || isExplained.current) return;
    isExplained.current = true;
    own(modalPortal.show('CameraPermissionModal')).promise.then(() => {
      isExplained.current = false;
    });
  }, [error, own]);
  // The person may come back from the phone's settings.
  useEffect(() => {
    if (isActive) checkCameraPermission();
  }, [isActive, checkCameraPermission]);
  return { isAllowed, ask: () => void requestCameraPermission() };
}
