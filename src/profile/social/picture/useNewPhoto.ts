import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { systemLog } from '@/base/log';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { PROFILE_PICTURE_SIZE } from '@/platform/photos';
import { openImagePicker } from '@/platform/photos/imagePicker';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { useAppSelector } from '@/state/access/hooks';
import type { ProfileImage } from '@/state/profile/actions';

/**
 * Returns functions that let the user take a photo or pick one from the library, and then crop it to a square. `photo`
 * is the latest photo since the screen opened.
 */
export function useNewPhoto(onPhoto: (photo: ProfileImage) => void) {
  const navigation = useAppNavigation();
  const { imageSource, isImageSourceCropped } = useAppSelector((state) => state.Camera);
  const [photo, setPhoto] = useState<ProfileImage>();

  const crop = (uri: string) =>
    navigation.navigate(SCREENS.CAMERA_MODAL, {
      screen: SCREENS.CROP_IMAGE,
      params: { uri, size: PROFILE_PICTURE_SIZE },
    });

  const take = useEffectEvent((uri: string) => {
    if (!isImageSourceCropped) {
      crop(uri);
      return;
    }
    navigation.navigate(SCREENS.UPDATE_PROFILE_PICTURE);
    const cropped: ProfileImage = { type: 'upload', uri };
    setPhoto(cropped);
    onPhoto(cropped);
  });
  // Ignore a photo that was already in the state when the screen opened: it belongs to another screen.
  const seen = useRef(imageSource);
  // Wait until this screen has the focus again, because the camera must close before the screen for cropping opens.
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused || seen.current === imageSource) return;
    seen.current = imageSource;
    if (imageSource?.uri) take(imageSource.uri);
  }, [isFocused, imageSource]);

  /** Photo from the library. The browser's copy is freed when the user returns from cropping it. */
  const picked = useRef<string>(undefined);
  useEffect(() => {
    if (!isFocused || !picked.current) return;
    releasePhoto(picked.current);
    picked.current = undefined;
  }, [isFocused]);

  async function openGallery() {
    try {
      const answer = await openImagePicker({});
      if (!answer) return;
      picked.current = answer.uri;
      crop(answer.uri);
    } catch (error) {
      systemLog.error('Photo library error', error);
    }
  }

  return {
    photo,
    openGallery,
    openCamera: () => navigation.navigate(SCREENS.CAMERA_MODAL, { screen: SCREENS.CAMERA }),
  };
}
