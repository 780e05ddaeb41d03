import { useIsFocused } from '@react-navigation/native';
import { useCallback, useContext, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { useGoOn } from '@/navigation/useGoOn';
import { useIsActive } from '@/platform/appState/useIsActive';
import { GestureRoot } from '@/platform/gestures';
import { mayPlaySound } from '@/platform/sound';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isStoriesMutedSelector } from '@/state/home/selectors';
import { useRatingHeld } from '@/state/hooks/useRatingHeld';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { Spinner } from '@/ui/design/controls/Spinner';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { StatusBar } from '@/ui/design/theme/StatusBar';
import { ThemeProvider, useTheme } from '@/ui/design/theme/ThemeProvider';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { DefaultError } from '@/ui/shared/fetch/DefaultError';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { Failure } from '@/ui/shared/fetch/useFailure';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { NoNetwork } from '@/ui/shared/network/NoNetwork';
import { useStable } from '@/ui/shared/useStable';
import { LoadingQueue } from '@/ui/shared/video/loadingQueue';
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
  /** The story that is shown first. */
  startingIndex?: number;
  /** Stands below a greeting on the first story. */
  headerTitle?: string;
}

interface Props {
  route: { params?: Params };
}

const hasDialog = () => dialogs.getListed().length > 0;

/** Whether somebody looks at something else, as what a cook asks for. */
function useIsCovered(): boolean {
  const isFocused = useIsFocused();
  const isActive = useIsActive();
  const isBelowDialog = useSyncExternalStore(dialogs.subscribe, hasDialog, hasDialog);
  return !isFocused || !isActive || isBelowDialog;
}

/** Nobody is asked for a review in the middle of a film, and films that may not be heard yet say that they are silent. */
function useQuietSurroundings() {
  const { toggleIsStoriesMuted } = useSliceActions('Home');
  const muted = useAppSelector(isStoriesMutedSelector);
  const [isTooEarly] = useState(() => !muted && !mayPlaySound());
  useEffect(() => {
    if (isTooEarly) toggleIsStoriesMuted();
  }, [isTooEarly, toggleIsStoriesMuted]);
  useRatingHeld();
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
  const { stories, failure, isMissing, hasNoFilm } = useGetStories(source);
  const pager = useRef<SwipeablePagerViewRef>(null);
  const [chosen, setPage] = useState(startingIndex);
  const page = Math.max(0, Math.min(chosen, stories.length - 1));
  const [isInteracting, setInteracting] = useState(false);
  useQuietSurroundings();

  const { recipeId, recipeIds } = source;
  useGoOn(hasNoFilm, () => navigation.replace(SCREENS.RECIPE_OVERVIEW, { recipeId, analytics: {} }));

  const close = useCallback(() => pager.current?.swipeDown(), []);
  const open = useCallback(() => pager.current?.swipeUp(), []);
  useBackHandler(true, close);

  const complete = useStable(() => {
    if (page < stories.length - 1) pager.current?.setPage(page + 1);
    else if (recipeId && !recipeIds) open();
    else close();
  });
  const goBack = useStable(() => {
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
    <LoadingQueue>
      <SwipeablePagerView
        ref={pager}
        startingIndex={page}
        waiting={<Waiting failure={failure} isMissing={isMissing && !hasNoFilm} onClose={close} />}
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
              // The others stand still, and aren't drawn anew with each touch.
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
    </LoadingQueue>
  );
});

interface WaitingProps {
  failure: Failure | undefined;
  isMissing: boolean;
  onClose: () => void;
}

/** In the place of stories that are on their way, or can't be had. */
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

/**
 * Recipes as short films that fill the screen. It is dark in either theme, as the films are. A link that leads to other
 * stories while some are open begins anew.
 */
export function Stories({ route: { params = {} } }: Props) {
  return (
    <ThemeProvider themeType={ThemeTypes.DARK}>
      <StatusBar themeType={ThemeTypes.DARK} />
      {/* Phones draw what is transparent outside of the app's own root. */}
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
