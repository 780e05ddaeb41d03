/*
 * Chooses what fills the upper half of a step's page and renders it. The step's data decides first
 * between the food's progress and the cooker's stage. Only then do visibility and the connection
 * decide between a video and a still picture. The picture also serves the video as its cover and
 * as the fallback while the player loads, so both use the same frame size.
 */
import { memo, Suspense } from 'react';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { useAppSelector } from '@/state/access/hooks';
import { GUIDED_COOKING_THERMOMETER_COMMANDS as COMMANDS } from '@/state/guidedCooking/model';
import { isRecipeFinishedSelector } from '@/state/guidedCooking/selectors';
import { findStepAction } from '@/state/guidedCooking/steps';
import { isInternetReachableSelector, netInfoTypeSelector } from '@/state/network/selectors';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { LegacyVideo } from '@/ui/shared/video/lazyVideos';
import { CircularProgress } from './CircularProgress';
import type { CarouselItem } from './carouselItems';
import { MagicStack } from './MagicStack';

const AUTO_PLAY_LIMIT_SEC = 60;
/**
 * An unknown network type also gets the larger value, since only `cellular` is singled out.
 */
const RESOLUTION = { cellular: 480, other: 720 };

/** Size of a step's picture or video. */
const useFrame = () => {
  const { deviceWidth, deviceHeight } = useDimensions();
  return { width: deviceWidth, height: deviceHeight / 2 };
};

export function VideoImage({ photo }: { photo: string }) {
  return <StyledImage source={photo} resizeMode="cover" {...useFrame()} />;
}

interface VideoProps {
  recipeId: string;
  video: string;
  photo: string;
}

function Video({ recipeId, video, photo }: VideoProps) {
  // Pauses the video once the recipe is finished, even if the step stays on the screen.
  const isFinished = useAppSelector((state) => isRecipeFinishedSelector(state, { recipeId }));
  return (
    <Suspense fallback={<VideoImage photo={photo} />}>
      <LegacyVideo
        source={{ uri: video }}
        coverImage={photo}
        paused={isFinished}
        autoPlayTimeLimitSeconds={AUTO_PLAY_LIMIT_SEC}
        {...useFrame()}
      />
    </Suspense>
  );
}

interface Props {
  step: CarouselItem;
  isShown: boolean;
  recipeId: string;
}

/** The upper half of a step's page: its picture or video, the food's progress, or the cooker's stage. */
export const TopContent = memo(function TopContent({ step, isShown, recipeId }: Props) {
  const isOnline = useAppSelector(isInternetReachableSelector);
  const resolution = useAppSelector((state) =>
    netInfoTypeSelector(state) === 'cellular' ? RESOLUTION.cellular : RESOLUTION.other,
  );
  const photo = resizedImageUrl({ imageUrl: step.photo ?? '' });
  // Comes before the check for the cooker's stage, so a step that has both shows the food's
  // progress.
  if (findStepAction(step.actions, COMMANDS.SET_COOKING_STATE_NOTIFICATION)) {
    return <CircularProgress recipeId={recipeId} />;
  }
  if (step.hasMagicStack) return <MagicStack recipeId={recipeId} />;
  // A carousel holds several steps, so a page that isn't shown gets only its picture and no
  // player. The same happens offline, and when the connection returns, the selector's change swaps
  // the video in.
  if (step.video && isShown && isOnline) {
    const video = getVideoUrl({ url: step.video, resolution });
    return <Video recipeId={recipeId} video={video} photo={photo} />;
  }
  return <VideoImage photo={photo} />;
});
