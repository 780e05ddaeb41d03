import { systemLog } from '@/base/log';
import { shareSheet } from '@/platform/share';
import type { SharedPhoto } from '@/platform/share/types';
import { useAppSelector } from '@/state/access/hooks';
import { capturedImageSourceSelector, imageSourceSelector } from '@/state/camera/selectors';

interface SharePhotoOptions {
  /** Shares the photo as it was composed with what is known of the cook. */
  isCapturedImage?: boolean;
  metaData?: Omit<SharedPhoto, 'url'>;
}

/** Hands the picture in hand to the phone's share sheet; nothing is answered when that fails. */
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
