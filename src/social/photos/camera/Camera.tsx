import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { systemLog } from '@/base/log';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { CameraPreview } from '@/platform/camera';
import type { CameraHandle, CameraPosition, FlashMode } from '@/platform/camera/types';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { usePromise } from '@/state/hooks/usePromise';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { useInFront } from '@/ui/design/controls/useInFront';
import { NavBar, type NavBarProps } from '@/ui/design/navBar/NavBar';
import { NavBarButton, type NavBarButtonProps } from '@/ui/design/navBar/NavBarButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useCameraPermission } from './useCameraPermission';

const SHUTTER_SIZE = 72;

const flashes = {
  off: { icon: 'flashOff', next: 'on' },
  on: { icon: 'flashOn', next: 'auto' },
  auto: { icon: 'flashAuto', next: 'off' },
} as const satisfies Record<FlashMode, { icon: IconName; next: FlashMode }>;

interface CameraProps {
  /** Button that closes the camera. */
  navComponent: NavBarProps['leftComponent'];
  onNavComponentPress?: () => void;
  /** Called when a new photo was taken or picked. */
  onSetPicture: () => void;
  allowMultipleImages?: boolean;
}

/** Takes a photo, or lets the user pick one from the phone's library. The photo is stored in the Camera slice. */
export const Camera = memo(function Camera({
  navComponent,
  onNavComponentPress,
  onSetPicture,
  allowMultipleImages = false,
}: CameraProps) {
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  const { setCameraState } = useSliceActions('Camera');
  const [position, setPosition] = useState<CameraPosition>('back');
  const [flash, setFlash] = useState<FlashMode>('off');
  const [isMissing, setMissing] = useState(false);
  const { isAllowed, ask } = useCameraPermission();
  const isInFront = useInFront();
  const pickFromLibrary = useLibrary(onSetPicture, allowMultipleImages);

  const camera = useRef<CameraHandle>(null);
  /**
   * The camera that is taking a photo. This isn't just a flag, because a camera that was closed meanwhile may never
   * respond, and must not block the next one.
   */
  const busyCamera = useRef<CameraHandle>(null);
  async function takePhoto() {
    if (!isAllowed) return ask();
    const taker = camera.current;
    if (!taker || busyCamera.current === taker) return;
    busyCamera.current = taker;
    try {
      const imageSource = await taker.takePhoto();
      // Ignore the photo if the user has closed the camera meanwhile.
      if (camera.current !== taker) return;
      setCameraState({
        imageSource,
        shareSource: 'camera',
        isImageSourceCropped: false,
        capturedImageSource: undefined,
        multiImageSource: undefined,
      });
      onSetPicture();
    } catch (error) {
      systemLog.error('Taking a photo failed', error);
    } finally {
      if (busyCamera.current === taker) busyCamera.current = null;
    }
  }

  function switchCamera() {
    setMissing(false);
    setPosition(position === 'back' ? 'front' : 'back');
  }

  const { icon, next } = flashes[flash];
  return (
    <View style={styles.screen}>
      {isAllowed && isInFront && !isMissing && (
        <CameraPreview ref={camera} position={position} flash={flash} onMissing={() => setMissing(true)} />
      )}
      <NavBar
        leftComponent={navComponent}
        onBackButtonPress={onNavComponentPress}
        rightComponent={
          <PlateButton
            icon={icon}
            accessibilityLabel={getAccessibleName(icon)}
            onPress={() => setFlash(next)}
          />
        }
        isTransparent={true}
        hasBorderBottom={false}
        height={64}
      />
      <SpokenText role="heading" aria-level={1}>
        {getAccessibleName('camera')}
      </SpokenText>
      <View style={styles.buttons}>
        <PlateButton
          icon="cameraRoll"
          accessibilityLabel={getAccessibleName('photoLibrary')}
          onPress={pickFromLibrary}
        />
        <PressableOpacity
          accessibilityLabel={getAccessibleName('takePhoto')}
          onPress={takePhoto}
          style={styles.shutter}
        >
          <Icon name="shutter" size={SHUTTER_SIZE} color="primary" />
        </PressableOpacity>
        <PlateButton
          icon="reverseCam"
          accessibilityLabel={
            position === 'back' ? getAccessibleName('frontCamera') : getAccessibleName('backCamera')
          }
          onPress={switchCamera}
        />
      </View>
    </View>
  );
});

const PlateButton = (props: NavBarButtonProps) => <NavBarButton {...props} backgroundColor="bgMain" />;

/** Returns a function that opens the photo library. Calls back when something was picked. */
function useLibrary(onPicked: () => void, multiple: boolean) {
  const { openPhotoLibrary } = useSliceActions('Camera');
  const { data } = usePromise(useAppSelector((state) => state.Camera.openLibraryState));
  const reportPicked = useEffectEvent(onPicked);
  useEffect(() => {
    // The result is empty if the user has picked nothing.
    if (data && Object.keys(data).length > 0) reportPicked();
  }, [data]);
  return () => openPhotoLibrary({ multiple });
}

const useStyles = makeStyles(({ colors, safeAreaInsets }) => ({
  screen: { flex: 1, backgroundColor: colors.bgMain },
  // The button needs a background: its icon may have the same colour as the dish in the camera's picture.
  shutter: { padding: 4, borderRadius: SHUTTER_SIZE, backgroundColor: colors.bgMain },
  buttons: {
    position: 'absolute',
    bottom: Math.max(60, safeAreaInsets.bottom),
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 48,
  },
}));
