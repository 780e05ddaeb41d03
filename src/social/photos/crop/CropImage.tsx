/*
 * Lets the user move, zoom and rotate a photo behind a fixed square frame, and cuts out the part
 * inside it. The photo's size is read first, because the placement can't be calculated without it.
 * `Cropper` then shows the photo and keeps its placement, and on confirmation converts this to a
 * rectangle in pixels and an angle. `CropImage` has the file cut, stores the result and closes the
 * screens.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { systemLog } from '@/base/log';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { cutPhoto, getPhotoSize, type Size } from '@/platform/photos/photoEditor';
import { useSliceActions } from '@/state/access/hooks';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CropBar } from './CropBar';
import { CropOverlay } from './CropOverlay';
import { getCropRectangle, getScale, normalizeTurns } from './placement';
import { usePhotoPlacement } from './usePhotoPlacement';

export interface CropImageParams {
  /** Location of the photo's file. */
  uri: string;
  /** Width and height of the result, in pixels. */
  size: number;
}

/** Crops a photo to a square, and stores the result in the Camera slice. */
export function CropImage({ route }: { route: { params: CropImageParams } }) {
  const { uri, size } = route.params;
  const navigation = useAppNavigation();
  const { setCameraState } = useSliceActions('Camera');
  // Undefined until the file's size is known. Nothing is rendered until then.
  const [photo, setPhoto] = useState<Size>();

  /** Closes all modal screens, including a camera below this one. Does nothing if the user has already left. */
  function close() {
    if (navigation.isFocused()) (navigation.getParent() ?? navigation).goBack();
  }
  // As an effect event, this can use the current `navigation` without being a dependency of the
  // effect that reads the size.
  const fail = useEffectEvent((error: unknown) => {
    systemLog.error('Image Crop Error', error);
    close();
  });
  useEffect(() => {
    getPhotoSize(uri).then(setPhoto, fail);
  }, [uri]);

  async function choose(cut: Omit<Parameters<typeof cutPhoto>[0], 'uri' | 'size'>) {
    try {
      const result = { width: size, height: size };
      const imageSource = { uri: await cutPhoto({ ...cut, uri, size: result }), ...result };
      // Cutting takes time, in which the user may leave. The result is then dropped, so that it
      // can't replace a photo in the slice after a cancellation.
      if (navigation.isFocused()) setCameraState({ imageSource, isImageSourceCropped: true });
    } catch (error) {
      systemLog.error('Image Crop Error', error);
    }
    close();
  }

  // Cancelling goes back by one screen, for example to the camera, while `close` leaves the whole
  // modal stack.
  return photo ? <Cropper {...{ uri, photo, choose }} onCancel={() => navigation.goBack()} /> : null;
}

interface CropperProps {
  uri: string;
  photo: Size;
  choose: (cut: { rectangle: ReturnType<typeof getCropRectangle>; degrees: number }) => Promise<void>;
  onCancel: () => void;
}

function Cropper({ uri, photo, choose, onCancel }: CropperProps) {
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  const { frame, turns, placement, handlers, turn, reset } = usePhotoPlacement(
    photo,
    getAccessibleName('zoom'),
  );
  // Set at the first press and never reset, so that a double press can't cut the photo twice. The
  // screen closes after a failure too, so no second attempt is needed.
  const isChosen = useRef(false);

  // `turns` isn't normalized here, so that the photo keeps rotating in the same direction. The
  // fourth turn to the right goes from 270 to 360 degrees, and not back to 0.
  const angle = useDerivedValue(() => withTiming(turns * 90), [turns]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.value}deg` }] }));
  // The scale without zoom. A photo of 800 by 600 pixels in a frame of 300 points gets 0.5, and is
  // drawn at 400 by 300 points.
  const scale = getScale(photo, frame);
  // The offsets follow the photo's own sides, so they are applied inside the rotated view. They
  // come before the zoom in the transform, which therefore doesn't multiply them.
  const { x, y, zoom } = placement;

  function onChoose() {
    if (isChosen.current) return;
    isChosen.current = true;
    // The angle must be from 0 to 270 here: one turn to the left is -1, which becomes 3 and thus
    // 270 degrees.
    choose({ rectangle: getCropRectangle(photo, frame, placement), degrees: normalizeTurns(turns) * 90 });
  }

  return (
    <View style={styles.screen}>
      <SpokenText role="heading" aria-level={1}>
        {getAccessibleName('cropPhoto')}
      </SpokenText>
      <View style={styles.photo} {...handlers}>
        <Animated.View pointerEvents="none" style={turned}>
          <StyledImage
            source={uri}
            width={photo.width * scale}
            height={photo.height * scale}
            style={{ transform: [{ translateX: x }, { translateY: y }, { scale: zoom }] }}
          />
        </Animated.View>
        <CropOverlay size={frame} />
      </View>
      <CropBar onCancel={onCancel} onRotate={turn} onReset={reset} onChoose={onChoose} />
    </View>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  photo: { flex: 1, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
}));
