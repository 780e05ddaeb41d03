import { useEffect, useState } from 'react';
import { hideKeyboard } from '@/platform/keyboard/hideKeyboard';
import { Camera } from '@/social/photos/camera/Camera';
import { SharePhoto } from '@/social/photos/share/SharePhoto';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { FullScreenModal } from '@/ui/shared/dialogs/FullScreenModal';

interface Props {
  onClose: () => void;
  onShare: (localPaths: string[]) => void;
}

export default function PhotoModal({ isOpen, ...steps }: Props & { isOpen: boolean }) {
  return (
    <FullScreenModal isOpen={isOpen} onClose={steps.onClose}>
      <PhotoSteps {...steps} />
    </FullScreenModal>
  );
}

const nothing = { imageSource: undefined, multiImageSource: undefined, capturedImageSource: undefined };

function PhotoSteps({ onClose, onShare }: Props) {
  // Hide the keyboard, because on phones it would stay above the camera. Don't hide it earlier: in browsers, the focus
  // returns to the element that had it when the camera opened.
  useEffect(hideKeyboard, []);
  const { setCameraState } = useSliceActions('Camera');
  // Remove pictures that another screen has left in the state.
  useEffect(() => void setCameraState(nothing), [setCameraState]);
  /**
   * Whether to ask for confirmation, because the user has just taken a photo with the camera. Photos picked from the
   * gallery are added directly.
   */
  const [isPhotoTaken, setPhotoTaken] = useState(false);

  function share(uris: string[]) {
    setCameraState(nothing);
    if (uris.length > 0) onShare(uris);
    onClose();
  }
  function take() {
    const { imageSource, multiImageSource = [] } = getStore().getState().Camera;
    if (multiImageSource.length > 0) share(multiImageSource.map(({ uri }) => uri));
    else if (imageSource) setPhotoTaken(true);
  }
  function sharePhoto() {
    const { imageSource } = getStore().getState().Camera;
    share(imageSource ? [imageSource.uri] : []);
  }
  const bar = { navComponent: 'closeButton', onNavComponentPress: onClose } as const;
  return isPhotoTaken ? (
    <SharePhoto
      {...bar}
      footerButtons={[
        { children: 'Share Photo', onPress: sharePhoto },
        { children: 'Retake', variant: 'text', color: 'neutral', onPress: () => setPhotoTaken(false) },
      ]}
    />
  ) : (
    <Camera {...bar} navComponent="closeButtonAlt" allowMultipleImages={true} onSetPicture={take} />
  );
}
