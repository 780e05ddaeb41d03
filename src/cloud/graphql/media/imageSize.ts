import { Image } from 'react-native';
import { systemLog } from '@/base/log';

interface WantedSize {
  uri?: string;
  width?: number;
  height?: number;
}

/** The picture's size, scaled to the one side that is given. Never fails: an unreadable picture has no size. */
export function getImageSize({
  uri = '',
  width,
  height,
}: WantedSize): Promise<{ width: number; height: number }> {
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
