import { systemLog } from '@/base/log';
import { photoCopies } from '@/platform/photos/photoEditor';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { shareSheet } from '@/platform/share';
import type { SharedPhoto } from '@/platform/share/types';
import { useAppSelector } from '@/state/access/hooks';
import { capturedImageSourceSelector, imageSourceSelector } from '@/state/camera/selectors';

interface SharePhotoOptions {
  /** Whether to share the picture that includes the information about the cook, instead of the plain photo. */
  isCapturedImage?: boolean;
  metaData?: Omit<SharedPhoto, 'url'>;
}

/** Returns a function that shares the photo of the Camera slice. Its result is undefined if this fails. */
export function useSharePhoto({ isCapturedImage = false, metaData }: SharePhotoOptions = {}) {
  const photo = useAppSelector(isCapturedImage ? capturedImageSourceSelector : imageSourceSelector);
  return {
    async onSharePhoto() {
      let copy = '';
      try {
        // Share a copy, because the photo's file may contain the place where it was taken.
        if (photo && !isCapturedImage) copy = await photoCopies.create(photo.uri);
        return await shareSheet.sharePhoto({ ...metaData, url: copy || photo?.uri });
      } catch (error) {
        systemLog.error('onSharePhoto error', error);
        return undefined;
      } finally {
        releasePhoto(copy);
      }
    },
  };
}
