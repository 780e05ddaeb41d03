import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent, logImpression } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import type { StoryRecipe, StoryRecord } from './types';

/** A video counts as viewed if it has played for more than this number of seconds. */
const MINIMUM_VIEWED = 3;

/** The visible story and video. Properties are undefined until they are known. */
export interface VisibleStory {
  story?: StoryRecord;
  recipe?: StoryRecipe;
  /** Length of the video, in seconds. */
  duration?: number;
  /** How long the video has played, in seconds. */
  durationPlayed?: number;
}

const screenName = SCREENS.HOME_MAIN;

/**
 * Position among all recipes of the story, including those without a video. Compares ids, because a like replaces the
 * recipe object.
 */
const getIndex = ({ story, recipe }: VisibleStory) =>
  story?.recipes?.findIndex((one) => one?.recipe_id === recipe?.recipe_id) ?? -1;

export function createStoryAnalyticLoggers(view: VisibleStory) {
  const { story, recipe, duration, durationPlayed } = view;
  const describe = (
    component: keyof typeof ComponentNames.story,
    navigation?: 'back' | 'forward' | 'exit',
  ) => ({
    component_name: ComponentNames.story[component],
    component_content: recipe?.name,
    component_content_id: recipe?.recipe_id,
    component_index: getIndex(view),
    section_name: 'stories',
    section_content: story?.name,
    recommendation_id: story?.recommendation_id,
    feature_code: 'homepage_feed',
    extra_attributes: { duration, duration_played: durationPlayed, ...(navigation && { navigation }) },
  });
  const navigate = (action: 'back' | 'forward' | 'exit') =>
    logClick(screenName, describe('navigation', action));
  function viewed() {
    if (durationPlayed === undefined || durationPlayed <= MINIMUM_VIEWED) return;
    logEvent('video.viewed', {
      type: 'recipe_trailer',
      id: recipe?.recipe_id ?? '',
      name: recipe?.name ?? '',
      section_name: 'story',
      section_content: story?.name,
      screen_name: screenName,
      duration,
      duration_played: durationPlayed,
      feature_code: 'homepage_feed',
    });
  }
  return {
    back: () => void navigate('back'),
    forward: () => void navigate('forward'),
    viewed,
    exit() {
      navigate('exit');
      viewed();
    },
    like: () => void logClick(screenName, describe('like')),
    share: () => void logClick(screenName, describe('share')),
    impression: () => void logImpression(screenName, describe('main')),
  };
}

export type StoryEvent = keyof ReturnType<typeof createStoryAnalyticLoggers>;

type RecipeClick = Parameters<ReturnType<typeof useNavigateToOverview>>[0];

/** Returns the parameters for opening the recipe whose video is visible. */
export function createNavigateToOverviewPayload(view: VisibleStory): RecipeClick {
  const { story, recipe, duration, durationPlayed } = view;
  return {
    screenName,
    sectionName: 'stories',
    sectionContent: story?.name ?? '',
    componentName: ComponentNames.story.main,
    componentIndex: getIndex(view),
    recipeId: recipe?.recipe_id ?? '',
    recipeName: recipe?.name ?? '',
    recipeDeviceUsed: recipe?.device_used,
    recommendationId: story?.recommendation_id,
    extraAttributes: { duration, durationPlayed },
  };
}
