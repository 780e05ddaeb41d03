import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import { systemLog } from '@/base/log';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { CameraPreview } from '@/platform/camera';
import type { CameraHandle, CameraPosition, FlashMode } from '@/platform/camera/types';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { usePromise } from '@/state/hooks/usePromise';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { UnseenText } from '@/ui/design/controls/UnseenText';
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
  /** The button that leaves the camera. */
  navComponent: NavBarProps['leftComponent'];
  onNavComponentPress?: () => void;
  /** The picture in hand is a new one. */
  onSetPicture: () => void;
  allowMultipleImages?: boolean;
}

/** Takes a photo, or has one picked from the phone's library. Its owner goes on with it. */
export const Camera = memo(function Camera({
  navComponent,
  onNavComponentPress,
  onSetPicture,
  allowMultipleImages = false,
}: CameraProps) {
  const styles = useStyles();
  const speak = useSpokenNames();
  const { setCameraState } = useSliceActions('Camera');
  const [position, setPosition] = useState<CameraPosition>('back');
  const [flash, setFlash] = useState<FlashMode>('off');
  const [isMissing, setMissing] = useState(false);
  const { isAllowed, ask } = useCameraPermission();
  const isInFront = useInFront();
  const pickFromLibrary = useLibrary(onSetPicture, allowMultipleImages);

  const camera = useRef<CameraHandle>(null);
  /** Takes a photo just now. One that is closed over it may never answer. */
  const busyCamera = useRef<CameraHandle>(null);
  async function takePhoto() {
    if (!isAllowed) return ask();
    const taker = camera.current;
    if (!taker || busyCamera.current === taker) return;
    busyCamera.current = taker;
    try {
      const imageSource = await taker.takePhoto();
      // A person who has left meanwhile wants no photo.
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
          <PlateButton icon={icon} accessibilityLabel={speak(icon)} onPress={() => setFlash(next)} />
        }
        isTransparent={true}
        hasBorderBottom={false}
        height={64}
      />
      <UnseenText role="heading" aria-level={1}>
        {speak('camera')}
      </UnseenText>
      <View style={styles.buttons}>
        <PlateButton icon="cameraRoll" accessibilityLabel={speak('photoLibrary')} onPress={pickFromLibrary} />
        <PressableOpacity accessibilityLabel={speak('takePhoto')} onPress={takePhoto} style={styles.shutter}>
          <Icon name="shutter" size={SHUTTER_SIZE} color="primary" />
        </PressableOpacity>
        <PlateButton
          icon="reverseCam"
          accessibilityLabel={position === 'back' ? speak('frontCamera') : speak('backCamera')}
          onPress={switchCamera}
        />
      </View>
    </View>
  );
});

const PlateButton = (props: NavBarButtonProps) => <NavBarButton {...props} backgroundColor="bgMain" />;

/** Opens the library, and tells of a pick that was made while the camera is there. */
function useLibrary(onPicked: () => void, multiple: boolean) {
  const { openPhotoLibrary } = useSliceActions('Camera');
  const { data } = usePromise(useAppSelector((state) => state.Camera.openLibraryState));
  const tellPicked = useEffectEvent(onPicked);
  useEffect(() => {
    // A person who goes back without a pick leaves an empty list or record.
    if (data && Object.keys(data).length > 0) tellPicked();
  }, [data]);
  return () => openPhotoLibrary({ multiple });
}

const useStyles = makeStyles(({ colors, safeAreaInsets }) => ({
  screen: { flex: 1, backgroundColor: colors.bgMain },
  // Its colour may be that of the dish.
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
