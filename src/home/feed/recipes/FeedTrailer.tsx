/*
 * Connects a trailer of the feed with its data and actions, and leaves the drawing to
 * `TrailerCard`. The recipe is read by its id, its video address becomes a source that suits the
 * connection, and `useFeedVideo` tells whether this row may load and play it. Once the video has
 * loaded, both the analytics and that hook are told. Likes and shares are carried out first and
 * then logged, along with the duration data of the video.
 */
import { memo, useMemo } from 'react';
import { useGetHomeRecipeQuery } from '@/cloud/graphql/documents/homeFeed';
import type { HomeRecipe } from '@/cloud/graphql/documents/homeFeedTypes';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { type NoNull, useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useShareRecipe } from '@/links/useShareRecipe';
import { SCREENS } from '@/navigation/screens';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useRecipeLikes } from '@/recipes/likes/useLike';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import { useNetworkInfo } from '@/state/network/useNetworkInfo';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { VideoLoad } from '@/ui/shared/video/onVideoLoad';
import useVideoAnalytics from '@/ui/shared/video/useVideoAnalytics';
import { logFeedTrailerClick } from '../feedAnalytics';
import { useFeedVideo } from '../videos/useFeedVideo';
import { TrailerCard } from './TrailerCard';

interface Props {
  /** Only the id: the other fields are read from the cache, so that the row shows every change. */
  recipe?: Pick<HomeRecipe, 'recipe_id'> | null;
  /**
   * Held by the caller together with `onMute`; the row only passes both on to the card.
   */
  muted: boolean;
  onMute: () => void;
}

/** Returns the video in a resolution that suits the connection. Undefined on a slow connection. */
function useTrailerSource(url: string | undefined) {
  // An unknown generation becomes an empty text, which isn't in the list below. A cellular
  // connection therefore counts as slow until its generation is known.
  const { isCellular, cellularGeneration = '' } = useNetworkInfo();
  const isSlow = isCellular && !['4g', '5g'].includes(cellularGeneration);
  // For example, 4g gives 480 and a connection that isn't cellular 720. On 3g this value is worked
  // out as well, but there is no source to use it.
  const resolution = isCellular ? 480 : 720;
  // Memoized, so that the card and the player get the same object until the address or the
  // resolution changes.
  return useMemo(
    () => (url && !isSlow ? { uri: getVideoUrl({ url, resolution }) } : undefined),
    [url, isSlow, resolution],
  );
}

export const FeedTrailer = memo(function FeedTrailer({ recipe: given, muted, onMute }: Props) {
  const id = given?.recipe_id ?? '';
  const options = { variables: { recipe_id: id }, freshness: 'known' } as const;
  const { data } = useNoNullQuery(useGetHomeRecipeQuery, options);
  const recipe: Partial<NoNull<HomeRecipe>> = data.recipe ?? {};
  // The defaults replace only undefined, not null, so they rely on the data having gone through
  // `useNoNullQuery`.
  const { name = '', cover_trailer: url, device_used: model, profiles = [] } = recipe;

  const source = useTrailerSource(url);
  // With reduced motion, the row only shows the picture, so the video isn't loaded.
  const isMotionReduced = useReduceMotion();
  // The second argument says whether the row has a video to play at all, which is not so on a slow
  // connection or with reduced motion. `canLoad` then decides below whether the card gets the
  // source.
  const { paused, canLoad, reportLoaded } = useFeedVideo(id, Boolean(source) && !isMotionReduced);
  const { handleOnLoad, handleOnPlaybackRateChange, getDurationAnalytics } = useVideoAnalytics({
    type: 'recipe_trailer',
    id,
    name,
    screen_name: SCREENS.HOME_MAIN,
    section_name: 'feed',
    feature_code: 'homepage_feed',
  });
  // The id is set after the spread, because `recipe` is an empty object until there is data.
  const likes = useRecipeLikes({ ...recipe, recipe_id: id });
  const share = useShareRecipe({ ...recipe, recipe_id: id });
  const navigateToOverview = useNavigateToOverview();

  // The analytics get the load itself, while `useFeedVideo` only learns that it has happened.
  const onLoad = useStableCallback((load: VideoLoad) => {
    handleOnLoad(load);
    reportLoaded();
  });
  const onPress = useStableCallback(() =>
    navigateToOverview({
      screenName: SCREENS.HOME_MAIN,
      sectionName: 'feed',
      componentName: ComponentNames.feed.trailer.main,
      recipeId: id,
      recipeName: name,
      screenLocation: 'home',
      recipeDeviceUsed: model,
      extraAttributes: getDurationAnalytics(),
    }),
  );
  // `getDurationAnalytics` is called at the press and not during the render, so the numbers are
  // those of that moment.
  const logClick = (component: 'like' | 'share') =>
    logFeedTrailerClick({ component, recipe: { recipe_id: id, name }, ...getDurationAnalytics() });
  const onSharePress = useStableCallback(() => {
    share();
    logClick('share');
  });
  const onLikeUnlikeRecipe = useStableCallback(() => {
    likes.toggleLike();
    logClick('like');
  });
  // Comes after the hooks, which have to run on every render. A recipe without a cover trailer
  // draws nothing, even if it has a picture. On a slow connection `url` is still there and only
  // `source` is missing, so the card shows its picture.
  if (!url) return null;
  return (
    <TrailerCard
      {...{ paused, muted, onLoad, onPress, onSharePress, onLikeUnlikeRecipe }}
      coverVideo={canLoad ? source : undefined}
      coverImage={recipe.coverPhotoSource}
      title={name}
      subtitle={recipe.deviceName ?? ''}
      liked={likes.liked}
      likedAmount={likes.likedAmount}
      onMutePress={onMute}
      onPlaybackRateChange={handleOnPlaybackRateChange}
      profile={profiles[0]?.profile}
    />
  );
});
