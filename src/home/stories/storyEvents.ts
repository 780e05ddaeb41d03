import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent, logImpression } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import type { StoryRecipe, StoryRecord } from './types';

/** In seconds. A person who leaves sooner has not seen the film. */
const MINIMUM_VIEWED = 3;

/** What is on the screen, as far as it is known. */
export interface StoryView {
  story?: StoryRecord;
  recipe?: StoryRecipe;
  /** Of the film, in seconds. */
  duration?: number;
  /** How much of it was played, in seconds. */
  durationPlayed?: number;
}

const screenName = SCREENS.HOME_MAIN;

/** Films or not, all recipes of a story count. A like makes a recipe anew, so that its id says which one it is. */
const getIndex = ({ story, recipe }: StoryView) =>
  story?.recipes?.findIndex((one) => one?.recipe_id === recipe?.recipe_id) ?? -1;

export function createStoryAnalyticLoggers(view: StoryView) {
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
  const navigate = (way: 'back' | 'forward' | 'exit') => logClick(screenName, describe('navigation', way));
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

/** What opens the recipe on the screen. */
export function createNavigateToOverviewPayload(view: StoryView): RecipeClick {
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
