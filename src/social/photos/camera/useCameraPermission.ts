import { useEffect, useRef } from 'react';
import { useIsAppActive } from '@/platform/appState/useIsAppActive';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cameraEnabledSelector } from '@/state/camera/selectors';
import { usePromise } from '@/state/hooks/usePromise';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';

/**
 * Requests the camera permission when a component mounts, and returns whether it is granted. `ask` requests it again.
 */
export function useCameraPermission() {
  const isActive = useIsAppActive();
  const isAllowed = useAppSelector(cameraEnabledSelector);
  const { error } = usePromise(useAppSelector((state) => state.Camera.requestCameraState));
  const { checkCameraPermission, requestCameraPermission } = useSliceActions('Camera');
  // Request the permission again when `isAllowed` changes, because the user may have revoked it. Each request first
  // checks whether the permission is still granted.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a revoked permission is requested again
  useEffect(() => {
    requestCameraPermission();
  }, [isAllowed, requestCameraPermission]);
  const own = useCloseDialogWithView();
  const isExplained = useRef(false);
  // The result of the first request can trigger a second one, but the explanation must only appear once.
  useEffect(() => {
    if (!error || isExplained.current) return;
    isExplained.current = true;
    own(modalPortal.show('CameraPermissionModal')).promise.then(() => {
      isExplained.current = false;
    });
  }, [error, own]);
  // Check the permission when the user opens the app again, maybe after changing it in the phone's settings.
  useEffect(() => {
    if (isActive) checkCameraPermission();
  }, [isActive, checkCameraPermission]);
  return { isAllowed, ask: () => void requestCameraPermission() };
}
