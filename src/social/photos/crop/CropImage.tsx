import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { systemLog } from '@/base/log';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { cutPhoto, getPhotoSize, type Size } from '@/platform/photos/photoEditor';
import { useSliceActions } from '@/state/access/hooks';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { UnseenText } from '@/ui/design/controls/UnseenText';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CropBar } from './CropBar';
import { CropOverlay } from './CropOverlay';
import { getRectangle, getScale, toQuarter } from './placement';
import { usePlacement } from './usePlacement';

export interface CropImageParams {
  /** The photo's file. */
  uri: string;
  /** Width and height of the result, in pixels. */
  size: number;
}

/** Cuts a square out of a photo, which becomes the picture in hand. */
export function CropImage({ route }: { route: { params: CropImageParams } }) {
  const { uri, size } = route.params;
  const navigation = useAppNavigation();
  const { setCameraState } = useSliceActions('Camera');
  const [photo, setPhoto] = useState<Size>();

  /** The whole modal stack, with the camera that may lie below. A person who has left meanwhile stays where they are. */
  function close() {
    if (navigation.isFocused()) (navigation.getParent() ?? navigation).goBack();
  }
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
      if (navigation.isFocused()) setCameraState({ imageSource, isImageSourceCropped: true });
    } catch (error) {
      systemLog.error('Image Crop Error', error);
    }
    close();
  }

  return photo ? <Cropper {...{ uri, photo, choose }} onCancel={() => navigation.goBack()} /> : null;
}

interface CropperProps {
  uri: string;
  photo: Size;
  choose: (cut: { rectangle: ReturnType<typeof getRectangle>; degrees: number }) => Promise<void>;
  onCancel: () => void;
}

function Cropper({ uri, photo, choose, onCancel }: CropperProps) {
  const styles = useStyles();
  const speak = useSpokenNames();
  const { frame, turns, placement, handlers, turn, reset } = usePlacement(photo, speak('zoom'));
  const isChosen = useRef(false);

  const angle = useDerivedValue(() => withTiming(turns * 90), [turns]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.value}deg` }] }));
  const scale = getScale(photo, frame);
  const { x, y, zoom } = placement;

  function onChoose() {
    if (isChosen.current) return;
    isChosen.current = true;
    choose({ rectangle: getRectangle(photo, frame, placement), degrees: toQuarter(turns) * 90 });
  }

  return (
    <View style={styles.screen}>
      <UnseenText role="heading" aria-level={1}>
        {speak('cropPhoto')}
      </UnseenText>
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
      <CropBar onCancel={onCancel} onTurn={turn} onReset={reset} onChoose={onChoose} />
    </View>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  photo: { flex: 1, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
}));
