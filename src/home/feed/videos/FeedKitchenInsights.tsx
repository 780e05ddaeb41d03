/*
 * Shows one kitchen video as a large card in the feed. `useFeedVideo` decides by the recipe id
 * when the video may load and whether it is paused. A press on the card opens the video through
 * `openVideo`, while the card's second action opens a drawer with a link to the recipe. That link
 * doesn't navigate itself: it sets `shouldOpenRecipe` and closes the drawer, and
 * `handleDrawerClosed` navigates afterwards.
 */
import { memo, useRef } from 'react';
import type { KitchenInsight } from '@/cloud/graphql/documents/homeFeedTypes';
import { SCREENS } from '@/navigation/screens';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { FeaturedVideoCard } from '@/ui/shared/video/FeaturedVideoCard';
import type { VideoOpener } from '../openedVideo';
import { HomeFeedCoverVideo } from './HomeFeedCoverVideo';
import { useFeedVideo } from './useFeedVideo';

interface Props {
  kitchen_insight?: Partial<KitchenInsight> | null;
  muted: boolean;
  openVideo: VideoOpener;
}

/** Video from the maker's kitchen, with a link to its recipe. */
export const FeedKitchenInsights = memo(function FeedKitchenInsights({
  kitchen_insight,
  muted,
  openVideo,
}: Props) {
  const { videoSource, kitchen_insight_id: id } = kitchen_insight ?? {};
  const name = kitchen_insight?.name ?? '';
  // An empty id removes the drawer action from the card, and makes `useFeedVideo` queue the video
  // behind those that have an id.
  const recipeId = kitchen_insight?.recipe_id ?? '';
  // Without a source, the second argument is false and the row requests no loading turn.
  const { paused, canLoad, reportLoaded } = useFeedVideo(recipeId, Boolean(videoSource));
  const drawer = useBoolean();
  const navigateToOverview = useNavigateToOverview();
  // A ref, because the flag must not cause a render and has to be readable as soon as it is set.
  const shouldOpenRecipe = useRef(false);
  // This return has to stay below the hooks, because React needs the same hooks in every render.
  if (!videoSource) return null;

  function handleDrawerClosed() {
    // Keeps the state in step if the drawer closes without a press on the link. The flag is then
    // false, and nothing navigates.
    drawer.setFalse();
    if (!shouldOpenRecipe.current) return;
    // Without this reset, closing the drawer later without a press on the link would open the
    // recipe again.
    shouldOpenRecipe.current = false;
    navigateToOverview({
      screenName: SCREENS.HOME_MAIN,
      sectionName: 'kitchen_insights',
      sectionContent: 'Kitchen Insights',
      componentName: 'kitchen_insight_recipe',
      recipeId,
      recipeName: name,
    });
  }
  return (
    <>
      <FeaturedVideoCard
        CoverVideoComponent={HomeFeedCoverVideo}
        coverVideo={videoSource}
        title={name}
        subtitle="Into the Kitchen"
        muted={muted}
        paused={paused}
        isWaiting={!canLoad}
        onLoad={reportLoaded}
        onMorePress={recipeId ? drawer.setTrue : undefined}
        onPress={() =>
          openVideo({
            source: videoSource,
            analyticsParams: {
              type: 'kitchen_insight',
              id: id ?? '',
              name,
              screen_name: SCREENS.HOME_MAIN,
              section_name: 'feed',
            },
          })
        }
      />
      <DeprecatedDrawer isOpen={drawer.value} size="small" title={name} onClosed={handleDrawerClosed}>
        <DeprecatedListItem
          role="button"
          title="View Recipe"
          hasPadding={true}
          actionElement={<DeprecatedIcon name="arrowRight" size={24} color="text" />}
          onPress={() => {
            // Set before the drawer closes, so that `handleDrawerClosed` finds it.
            shouldOpenRecipe.current = true;
            drawer.setFalse();
          }}
        />
      </DeprecatedDrawer>
    </>
  );
});
