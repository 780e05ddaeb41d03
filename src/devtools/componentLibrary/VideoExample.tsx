import { imageAssets } from '@/assets/imageAssets';
import LegacyVideo from '@/ui/shared/video/LegacyVideo';

/** The controls of a video without one: the app brings none of its own. */
export default function VideoExample() {
  return <LegacyVideo coverImage={imageAssets.recipe} hasSeekbar={true} height={200} />;
}
