/*
 * Leads the user to the camera, and requests the permission first if it is missing. A press either
 * opens the camera directly or sends a request, whose result comes back through the Camera slice.
 * An effect then opens the camera or shows a modal, but only if this screen made the request.
 */
import { memo, useEffect, useEffectEvent, useRef } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cameraEnabledSelector } from '@/state/camera/selectors';
import { usePromise } from '@/state/hooks/usePromise';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

const LINES = ['Channel your inner food', 'photographer and share your', 'shot with friends and family!'];

/** Invites the user to take a photo of the finished dish. `name` is the recipe's name. */
export const Snap = memo(function Snap({ route }: { route: { params?: { name?: string } } }) {
  const recipeName = route.params?.name ?? '';
  const { navigate } = useAppNavigation();
  const isAllowed = useAppSelector(cameraEnabledSelector);
  const { checkCameraPermission, requestCameraPermission } = useSliceActions('Camera');
  const { data, error } = usePromise(useAppSelector((state) => state.Camera.requestCameraState));
  /**
   * Whether this screen has requested the camera permission. The camera screen, which may be open above it, sends its
   * own request.
   */
  const isRequesting = useRef(false);

  useEffect(() => {
    checkCameraPermission();
  }, [checkCameraPermission]);

  // The camera opens the share screen once there is a photo, and hands the recipe's name on to it.
  const openCamera = () =>
    navigate(SCREENS.CAMERA_MODAL, {
      screen: SCREENS.CAMERA,
      params: { forwardRoute: SCREENS.SHARE_PHOTO, recipeName },
    });
  function onPress() {
    if (isAllowed) return openCamera();
    // Set before the request is sent, so that even an immediate response finds the mark.
    isRequesting.current = true;
    requestCameraPermission();
  }
  // An effect event sees the latest `error` and `recipeName`, without making the effect below run
  // again when they change.
  const handleResponse = useEffectEvent(() => {
    if (!isRequesting.current) return;
    // Cleared so that one press is handled once. A later response to the camera screen's request
    // then does nothing here.
    isRequesting.current = false;
    if (error) modalPortal.show('CameraPermissionModal');
    else openCamera();
  });
  // Reduced to a boolean, so that the effect depends on whether there is a response and not on the
  // identity of its data.
  const hasResponse = Boolean(data || error);
  useEffect(() => {
    if (hasResponse) handleResponse();
  }, [hasResponse]);

  // The fixed line breaks suit normal text sizes. Large texts would wrap within those lines too,
  // so they are joined with spaces and flow freely.
  const lineEnd = useHasLargeTexts() ? ' ' : '\n';
  return (
    <ViewWrapper
      navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}
      title={{ label: 'SNAP AND\nSHARE', color: 'text' }}
      footer={[{ children: 'Open Camera', color: 'neutral', onPress }]}
    >
      <Typography variant="subhead1" color="text">
        {LINES.join(lineEnd)}
      </Typography>
      <DeprecatedIllustration name="snapShare" />
    </ViewWrapper>
  );
});
