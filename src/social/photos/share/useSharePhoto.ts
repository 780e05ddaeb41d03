import { systemLog } from '@/base/log';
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
      try {
        return await shareSheet.sharePhoto({ ...metaData, url: photo?.uri });
      } catch (error) {
        systemLog.error('onSharePhoto error', error);
        return undefined;
      }
    },
  };
}
