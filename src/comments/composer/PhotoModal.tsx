import { useEffect, useState } from 'react';
import { Camera } from '@/social/photos/camera/Camera';
import { SharePhoto } from '@/social/photos/share/SharePhoto';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { FullScreenModal } from '@/ui/shared/dialogs/FullScreenModal';

interface Props {
  onClose: () => void;
  onShare: (localPaths: string[]) => void;
}

/** Takes or picks photos for a comment. */
export default function PhotoModal({ isOpen, ...steps }: Props & { isOpen: boolean }) {
  return (
    <FullScreenModal isOpen={isOpen} onClose={steps.onClose}>
      <PhotoSteps {...steps} />
    </FullScreenModal>
  );
}

const nothing = { imageSource: undefined, multiImageSource: undefined, capturedImageSource: undefined };

function PhotoSteps({ onClose, onShare }: Props) {
  const { setCameraState } = useSliceActions('Camera');
  // Nothing that another screen has left there is meant for the comment.
  useEffect(() => void setCameraState(nothing), [setCameraState]);
  /** A person who takes a photo looks at it before it is shared. */
  const [isTaken, setTaken] = useState(false);

  function share(uris: string[]) {
    setCameraState(nothing);
    if (uris.length > 0) onShare(uris);
    onClose();
  }
  function take() {
    const { imageSource, multiImageSource = [] } = getStore().getState().Camera;
    if (multiImageSource.length > 0) share(multiImageSource.map(({ uri }) => uri));
    else if (imageSource) setTaken(true);
  }
  function shareTaken() {
    const { imageSource } = getStore().getState().Camera;
    share(imageSource ? [imageSource.uri] : []);
  }
  const bar = { navComponent: 'closeButton', onNavComponentPress: onClose } as const;
  return isTaken ? (
    <SharePhoto
      {...bar}
      footerButtons={[
        { children: 'Share Photo', onPress: shareTaken },
        { children: 'Retake', variant: 'text', color: 'neutral', onPress: () => setTaken(false) },
      ]}
    />
  ) : (
    <Camera {...bar} navComponent="closeButtonAlt" allowMultipleImages={true} onSetPicture={take} />
  );
}
