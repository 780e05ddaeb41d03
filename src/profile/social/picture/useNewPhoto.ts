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

/** Gets a photo from the library or the camera and has it cut to a square. `photo` is the latest of this visit. */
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
  // A photo that was in hand when the screen opened belongs to somebody else.
  const seen = useRef(imageSource);
  // The camera has to close before the photo is cut.
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused || seen.current === imageSource) return;
    seen.current = imageSource;
    if (imageSource?.uri) take(imageSource.uri);
  }, [isFocused, imageSource]);

  /** Of the library. It is needed until a square was cut out of it, or not. */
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
