import { memo, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import { Easing, useSharedValue, withTiming } from 'react-native-reanimated';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { useShareRecipe } from '@/links/useShareRecipe';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useRecipeLikes } from '@/recipes/likes/useLike';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useFlag } from '@/state/featureFlags/useFlag';
import { isStoriesMutedSelector } from '@/state/home/selectors';
import { useNetworkInfo } from '@/state/network/useNetworkInfo';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { StoryOverlay } from './StoryOverlay';
import { PROGRESS_INTERVAL, type VideoProgress } from './StoryVideo';
import { StoryVideoList, type StoryVideoListHandle } from './StoryVideoList';
import { useStoryAnalyticsContext } from './storyAnalytics';
import type { StoryRecipe, StoryRecord } from './types';

interface Props {
  story: StoryRecord;
  onClose: () => void;
  /** Opens the recipe of the current video. */
  onOpen: () => void;
  /** Whether the user moves or holds the pages, or something covers them. The video is then paused. */
  isInteracting: boolean;
  /** Whether this page is the one on the screen. */
  active: boolean;
  /** Whether this page is on the screen or next to it. */
  loadVideos: boolean;
  /** Called to continue with the next story, by the user or at the end of the last video. */
  onStoryComplete: () => void;
  onBackBeginning: () => void;
  /** Whether to greet the user, with `headerTitle` below. */
  showHeader: boolean;
  headerTitle?: string;
}

const NO_RECIPE: Partial<StoryRecipe> = {};

const getKey = ({ recipe_id }: StoryRecipe, index: number) => recipe_id || String(index);

/** Returns the progress of the current video, from 0 to 1, and a function that updates it. */
function useVideoProgress(onStart: (duration: number) => void, videoKey: string) {
  const isMotionReduced = useReduceMotion();
  const progress = useSharedValue(0);
  const isStarted = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each video starts from the beginning
  useLayoutEffect(() => {
    isStarted.current = false;
    progress.value = 0;
  }, [videoKey, progress]);

  function follow({ currentTime, seekableDuration }: VideoProgress) {
    if (!(currentTime > 0 && seekableDuration > 0)) return;
    if (!isStarted.current) onStart(seekableDuration);
    isStarted.current = true;
    const now = Math.min(currentTime / seekableDuration, 1);
    const isSmooth = !isMotionReduced && now > progress.value;
    progress.value = isSmooth
      ? withTiming(now, { duration: PROGRESS_INTERVAL * 1000, easing: Easing.linear })
      : now;
  }
  return { progress, follow };
}

/** A page of the viewer. Plays the videos of a story's recipes one after the other. */
export const Story = memo(function Story({ loadVideos, ...props }: Props) {
  // Keep a page mounted once it was rendered, so that it returns to the video at which the user left it.
  const [wasNear, setWasNear] = useState(loadVideos);
  if (loadVideos && !wasNear) setWasNear(true);
  return wasNear && <StoryPage loadVideos={loadVideos} {...props} />;
});

function StoryPage({
  story,
  isInteracting,
  active,
  loadVideos,
  onStoryComplete,
  onBackBeginning,
  ...header
}: Props) {
  const navigation = useAppNavigation();
  const { logStoryEvent, updateStoryAnalyticsState } = useStoryAnalyticsContext();
  const { toggleIsStoriesMuted } = useSliceActions('Home');
  const muted = useAppSelector(isStoriesMutedSelector);
  const hasSmallVideos = [useNetworkInfo().isCellular, useFlag('lowResVideos')].includes(true);
  const strip = useRef<StoryVideoListHandle>(null);

  const segments = useMemo(() => (story.recipes ?? []).filter((recipe) => recipe?.cover_trailer), [story]);
  const [index, setIndex] = useState(0);
  const current = segments[index];
  const recipe = current ?? NO_RECIPE;
  const { liked, likedAmount, toggleLike } = useRecipeLikes(recipe);
  const share = useShareRecipe({ ...recipe, recipe_id: recipe.recipe_id ?? '' });

  useEffect(() => {
    if (active) updateStoryAnalyticsState({ story, recipe: current });
  }, [active, story, current, updateStoryAnalyticsState]);
  const { progress, follow } = useVideoProgress(
    (duration) => {
      updateStoryAnalyticsState({ duration, startTime: Date.now() });
      logStoryEvent('impression');
    },
    // Identify the recipe by its id: a like replaces the recipe object, but must not restart the progress.
    `${active} ${index} ${recipe.recipe_id}`,
  );

  function changeIndex(next: number) {
    if (next === index) return;
    logStoryEvent('viewed');
    setIndex(next);
  }
  function goBack() {
    logStoryEvent('back');
    if (index === 0) onBackBeginning();
    else strip.current?.previous();
  }
  function goForward() {
    logStoryEvent('forward');
    if (current) strip.current?.next();
    else onStoryComplete();
  }
  const author = recipe.profiles?.[0]?.profile;

  return (
    <View style={commonStyles.flex1}>
      <StoryVideoList
        ref={strip}
        data={segments}
        sourceExtractor={({ cover_trailer: url }) => ({
          uri: getVideoUrl({ url, resolution: hasSmallVideos ? 480 : 720 }),
        })}
        keyExtractor={getKey}
        {...{ active, loadVideos, muted }}
        paused={!active || isInteracting}
        onIndexChange={changeIndex}
        onProgress={follow}
        onComplete={onStoryComplete}
      />
      <StoryOverlay
        {...header}
        title={story.name}
        recipeName={recipe.name?.trim()}
        isAnnounced={active}
        segments={{ totalSegments: segments.length, currentSegmentIndex: index, segmentProgress: progress }}
        author={author}
        onAuthorPress={({ user_id: userId }) => {
          if (userId) navigation.replace(SCREENS.PROFILE_PAGE, { userId });
        }}
        onBack={goBack}
        onForward={goForward}
        icons={{
          liked,
          likedAmount,
          muted,
          onLikeUnlikeRecipe() {
            toggleLike();
            logStoryEvent('like');
          },
          onSharePress() {
            if (current) share();
            logStoryEvent('share');
          },
          onMutePress: toggleIsStoriesMuted,
        }}
      />
    </View>
  );
}
