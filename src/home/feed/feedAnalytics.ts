/*
 * Turns what happens in the feed into analytics events of the Home screen. Impressions of whole
 * components go through `describe`, which picks the name and content by type, before the position
 * and the section are added. Story cards use one set of attributes for impressions and clicks, and
 * a trailer's clicks get their name from the part that was pressed. A null name becomes undefined
 * where it is the content of an event, but stays null in lists of names.
 */
import type { HomeFeedComponent, HomeRecipe, Story } from '@/cloud/graphql/documents/homeFeedTypes';
import { SCREENS } from '@/navigation/screens';
import { logClick, logImpression } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { ClickEventParams } from '@/platform/analytics/types';

const { feed, story_category_card } = ComponentNames;
const feature_code = 'homepage_feed';

/**
 * Picks just the story's fields that are logged, so callers needn't have its picture.
 */
interface StoryCardEvent {
  story: Pick<Story, 'story_id' | 'name' | 'recommendation_id' | 'recipes'>;
  /** Position of the story's card in its row. */
  index: number;
}

/**
 * Used for both events of a card, so that an impression and a click carry the same attributes. A
 * story whose recipes are null reports 0 of them.
 */
const getStoryCardParams = ({ story, index }: StoryCardEvent): ClickEventParams => ({
  component_name: story_category_card,
  component_content: story.name ?? undefined,
  component_content_id: story.story_id,
  component_index: index,
  recommendation_id: story.recommendation_id ?? undefined,
  extra_attributes: { number_recipes: story.recipes?.length ?? 0 },
  feature_code,
});

export const logStoryCardImpression = (event: StoryCardEvent) =>
  logImpression(SCREENS.HOME_MAIN, getStoryCardParams(event));

export const logStoryCardClick = (event: StoryCardEvent) =>
  logClick(SCREENS.HOME_MAIN, getStoryCardParams(event));

interface TrailerClick {
  index?: number;
  /**
   * The key of a name, not the name itself: 'like' is logged as 'feed_trailer_like'.
   */
  component: keyof typeof feed.trailer;
  recipe?: Partial<Pick<HomeRecipe, 'recipe_id' | 'name'>> | null;
  /** Length of the video, in seconds. */
  duration?: number;
  /**
   * Only logged along with a `duration`. With 12 and 3, both numbers are sent; with a duration of
   * 0 or none, the extra attributes are undefined and this value is dropped.
   */
  durationPlayed?: number;
}

export const logFeedTrailerClick = ({ index, component, recipe, duration, durationPlayed }: TrailerClick) =>
  logClick(SCREENS.HOME_MAIN, {
    component_name: feed.trailer[component],
    component_content: recipe?.name ?? undefined,
    component_content_id: recipe?.recipe_id,
    component_index: index,
    section_name: 'feed',
    feature_code,
    extra_attributes: duration ? { duration, duration_played: durationPlayed } : undefined,
  });

/** Returns what is logged when a component becomes visible. Undefined if nothing is logged for its type. */
function describe(component: HomeFeedComponent): ClickEventParams | undefined {
  // For components that show a single thing. A missing name or id doesn't prevent the impression.
  const named = (component_name: string, name?: string | null, id?: string) => ({
    component_name,
    component_content: name ?? undefined,
    component_content_id: id,
  });
  switch (component.__typename) {
    case 'BannerComponent':
      return named(feed.banner, component.banner?.header, component.banner?.banner_id);
    case 'ChefTipComponent':
      return named(feed.chef_tip, component.tip?.tip, component.tip?.chef_tip_id);
    case 'HowtosComponent': {
      // A missing list is logged as an empty one, so the impression is still sent.
      const howtos = (component.howtos ?? []).map(({ name }) => name);
      return { component_name: feed.how_to, extra_attributes: { howtos } };
    }
    case 'KitchenInsightComponent': {
      const { name, kitchen_insight_id } = component.kitchen_insight ?? {};
      return named(feed.kitchen_insight, name, kitchen_insight_id);
    }
    case 'TrailerComponent':
      return named(feed.trailer.main, component.recipe?.name, component.recipe?.recipe_id);
    case 'TrendingComponent': {
      const recipes = component.trending ?? [];
      // Both lists are made from the same recipes in the same order, so the second name belongs to
      // the second id, even if it is null.
      const extra_attributes = {
        recipe_ids: recipes.map(({ recipe_id }) => recipe_id),
        recipes: recipes.map(({ name }) => name),
      };
      return { component_name: feed.trending, extra_attributes };
    }
    case 'GreetingComponent':
    case 'StoryComponent':
      return undefined;
    default:
      // Compilation fails here if a type of the union has no case above. At run time, a type that
      // the app doesn't know, like 'QuizComponent' in the test, ends up here and isn't logged.
      component satisfies never;
      return undefined;
  }
}

/** Logs that a component has become visible. `index` is its position in the feed. */
export function logFeedComponentImpression(component: HomeFeedComponent, index: number): void {
  const description = describe(component);
  if (!description) return;
  logImpression(SCREENS.HOME_MAIN, {
    ...description,
    component_index: index,
    section_name: 'feed',
    feature_code,
  });
}
