import { Image } from 'expo-image';
import { memo } from 'react';
import { systemLog } from '@/base/log';
import { DeveloperPage } from './DeveloperPage';

function clear(): void {
  for (const clearing of [Image.clearMemoryCache(), Image.clearDiskCache()])
    clearing.catch((error) => systemLog.error('Pictures were not cleared:', error));
}

const ClearCachedImages = memo(function ClearCachedImages() {
  return (
    <DeveloperPage
      title="Clear Cached Images"
      footer={[{ children: 'Clear Cached Images', variant: 'outlined', onPress: clear }]}
    />
  );
});
export default ClearCachedImages;
