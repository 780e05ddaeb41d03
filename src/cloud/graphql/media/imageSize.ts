import { Image } from 'react-native';
import { systemLog } from '@/base/log';

interface RequestedImage {
  uri?: string;
  width?: number;
  height?: number;
}

/**
 * Returns the size of a picture, scaled to the given width or height. Width and height are 0 if the picture is
 * unreadable.
 */
export function getImageSize({
  uri = '',
  width,
  height,
}: RequestedImage): Promise<{ width: number; height: number }> {
  return new Promise((resolve) => {
    Image.getSize(
      uri,
      (naturalWidth, naturalHeight) => {
        if (width && !height) resolve({ width, height: (naturalHeight * width) / naturalWidth });
        else if (height && !width) resolve({ width: (naturalWidth * height) / naturalHeight, height });
        else resolve({ width: naturalWidth, height: naturalHeight });
      },
      (error) => {
        systemLog.error('Get image size error:', error);
        resolve({ width: 0, height: 0 });
      },
    );
  });
}
