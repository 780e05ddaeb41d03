import { useIsFocused } from '@react-navigation/native';
import { useCallback, useContext, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { useIsAppActive } from '@/platform/appState/useIsAppActive';
import { GestureRoot } from '@/platform/gestures';
import { mayPlaySound } from '@/platform/sound';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isStoriesMutedSelector } from '@/state/home/selectors';
import { usePauseAppRating } from '@/state/hooks/usePauseAppRating';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { Spinner } from '@/ui/design/controls/Spinner';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { StatusBar } from '@/ui/design/theme/StatusBar';
import { ThemeProvider, useTheme } from '@/ui/design/theme/ThemeProvider';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { DefaultError } from '@/ui/shared/fetch/DefaultError';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { NoNetwork } from '@/ui/shared/network/NoNetwork';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { VideoLoadingQueue } from '@/ui/shared/video/videoLoadingQueue';
import { CloseBar } from './CloseBar';
import { Story } from './Story';
import { SwipeablePagerView, type SwipeablePagerViewRef } from './SwipeablePagerView';
import {
  StoryAnalyticsContext,
  useStoryAnalyticsContext,
  withStoryAnalyticsProvider,
} from './storyAnalytics';
import { type StoriesSource, useGetStories } from './useGetStories';

interface Params extends StoriesSource {
  startingIndex?: number;
  /** Title of the first story, below the greeting "Hello". Without it, there is no greeting. */
  headerTitle?: string;
}

interface Props {
  route: { params?: Params };
}

const hasDialog = () => dialogs.getListed().length > 0;

/** Whether something covers the stories, for example a dialog of a running cook, or the app is in the background. */
function useIsCovered(): boolean {
  const isFocused = useIsFocused();
  const isActive = useIsAppActive();
  const isBelowDialog = useSyncExternalStore(dialogs.subscribe, hasDialog, hasDialog);
  return !isFocused || !isActive || isBelowDialog;
}

/**
 * Keeps the app from asking for a rating during a video. Also mutes the videos if the browser doesn't allow sound yet,
 * so that the mute button shows the real state.
 */
function usePrepareForVideo() {
  const { toggleIsStoriesMuted } = useSliceActions('Home');
  const muted = useAppSelector(isStoriesMutedSelector);
  const [isTooEarly] = useState(() => !muted && !mayPlaySound());
  useEffect(() => {
    if (isTooEarly) toggleIsStoriesMuted();
  }, [isTooEarly, toggleIsStoriesMuted]);
  usePauseAppRating();
}

const Viewer = withStoryAnalyticsProvider(function Viewer({
  startingIndex = 0,
  headerTitle,
  ...source
}: Params) {
  const navigation = useAppNavigation();
  const isCovered = useIsCovered();
  const { getState } = useContext(StoryAnalyticsContext);
  const { logStoryEvent, navigateToOverviewWithAnalytics } = useStoryAnalyticsContext();
  const { stories, failure, isMissing, hasNoVideo } = useGetStories(source);
  const pager = useRef<SwipeablePagerViewRef>(null);
  const [chosen, setPage] = useState(startingIndex);
  const page = Math.max(0, Math.min(chosen, stories.length - 1));
  const [isInteracting, setInteracting] = useState(false);
  usePrepareForVideo();

  const { recipeId, recipeIds } = source;
  useContinueWhenFocused(hasNoVideo, () =>
    navigation.replace(SCREENS.RECIPE_OVERVIEW, { recipeId, analytics: {} }),
  );

  const close = useCallback(() => pager.current?.swipeDown(), []);
  const open = useCallback(() => pager.current?.swipeUp(), []);
  useBackHandler(true, close);

  const complete = useStableCallback(() => {
    if (page < stories.length - 1) pager.current?.setPage(page + 1);
    else if (recipeId && !recipeIds) open();
    else close();
  });
  const goBack = useStableCallback(() => {
    if (page > 0) pager.current?.setPage(page - 1);
  });
  function changePage(next: number) {
    if (next === page) return;
    logStoryEvent('viewed');
    setPage(next);
  }
  function leave() {
    navigation.goBack();
    logStoryEvent('exit');
  }
  function openRecipe() {
    if (!getState().recipe) return leave();
    navigateToOverviewWithAnalytics();
    logStoryEvent('viewed');
  }

  return (
    <VideoLoadingQueue>
      <SwipeablePagerView
        ref={pager}
        startingIndex={page}
        waiting={<Waiting failure={failure} isMissing={isMissing && !hasNoVideo} onClose={close} />}
        onIndexChange={changePage}
        onInteractionStateChange={setInteracting}
        onSwipeUpComplete={openRecipe}
        onSwipeDownComplete={leave}
      >
        {stories.map((story, index) => {
          const active = index === page;
          return (
            <Story
              key={story.story_id}
              story={story}
              active={active}
              loadVideos={Math.abs(index - page) <= 1}
              // Pass the state only to the visible story. The others are paused anyway, and would render again with
              // each touch.
              isInteracting={active && (isInteracting || isCovered)}
              showHeader={index === 0 && Boolean(headerTitle)}
              headerTitle={headerTitle}
              onClose={close}
              onOpen={open}
              onStoryComplete={complete}
              onBackBeginning={goBack}
            />
          );
        })}
      </SwipeablePagerView>
    </VideoLoadingQueue>
  );
});

interface WaitingProps {
  failure: RetryState | undefined;
  isMissing: boolean;
  onClose: () => void;
}

/** Shown while the stories load, or if they can't be loaded. */
function Waiting({ failure, isMissing, onClose }: WaitingProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  return (
    <View style={styles.screen}>
      <CloseBar title={isOffline || failure || isMissing ? 'Stories' : undefined} onClose={onClose} />
      <View style={styles.rest}>
        {isOffline ? (
          <NoNetwork />
        ) : failure ? (
          <LoadFailure {...failure} />
        ) : isMissing ? (
          <DefaultError />
        ) : (
          <Spinner size="large" color={colors.primary} />
        )}
      </View>
    </View>
  );
}

/** Recipes as short full-screen videos, in the dark theme. A link to other stories restarts the viewer. */
export function Stories({ route: { params = {} } }: Props) {
  return (
    <ThemeProvider themeType={ThemeTypes.DARK}>
      <StatusBar themeType={ThemeTypes.DARK} />
      {/* Phones render this transparent screen outside the app's root view, so it needs its own root for gestures. */}
      <GestureRoot style={commonStyles.flex1}>
        <Viewer key={JSON.stringify(params)} {...params} />
      </GestureRoot>
    </ThemeProvider>
  );
}

const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  screen: { flex: 1, paddingTop: safeAreaInsets.top, paddingHorizontal: spacing.sm },
  rest: { flex: 1, justifyContent: 'center' },
}));
