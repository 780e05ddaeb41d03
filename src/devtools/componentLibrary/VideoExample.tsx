import { imageAssets } from '@/assets/imageAssets';
import LegacyVideo from '@/ui/shared/video/LegacyVideo';

/** Shows the controls of a video without a video, because the app contains none. */
export default function VideoExample() {
  return <LegacyVideo coverImage={imageAssets.recipe} hasSeekbar={true} height={200} />;
}
