import { memo, useEffect, useEffectEvent, useRef } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cameraEnabledSelector } from '@/state/camera/selectors';
import { usePromise } from '@/state/hooks/usePromise';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

const LINES = ['Channel your inner food', 'photographer and share your', 'shot with friends and family!'];

/** Invites to show what has become of a recipe. `name` is the recipe's. */
export const Snap = memo(function Snap({ route }: { route: { params?: { name?: string } } }) {
  const recipeName = route.params?.name ?? '';
  const { navigate } = useAppNavigation();
  const isAllowed = useAppSelector(cameraEnabledSelector);
  const { checkCameraPermission, requestCameraPermission } = useSliceActions('Camera');
  const { data, error } = usePromise(useAppSelector((state) => state.Camera.requestCameraState));
  /** The camera itself asks too, while this screen lies below. */
  const isAsking = useRef(false);

  useEffect(() => {
    checkCameraPermission();
  }, [checkCameraPermission]);

  const openCamera = () =>
    navigate(SCREENS.CAMERA_MODAL, {
      screen: SCREENS.CAMERA,
      params: { forwardRoute: SCREENS.SHARE_PHOTO, recipeName },
    });
  function onPress() {
    if (isAllowed) return openCamera();
    isAsking.current = true;
    requestCameraPermission();
  }
  const takeAnswer = useEffectEvent(() => {
    if (!isAsking.current) return;
    isAsking.current = false;
    if (error) modalPortal.show('CameraPermissionModal');
    else openCamera();
  });
  const isAnswered = Boolean(data || error);
  useEffect(() => {
    if (isAnswered) takeAnswer();
  }, [isAnswered]);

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
