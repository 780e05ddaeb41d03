/*
 * Builds the GraphQL documents of the home feed and the hooks that run them. Small fragments are
 * nested into larger ones: a story spreads the recipe fragment, a story component spreads the
 * story, and the feed query spreads one fragment per type of component. The queries for single
 * recipes, lists of recipes and one story component reuse these fragments, so their records have
 * the same shape as those in the feed. Liking a recipe is a separate mutation with a small answer.
 */
import type { TypedDocumentNode } from '@apollo/client';
import { createLazyQueryHook, createMutationHook, createQueryHook } from '@/cloud/graphql/hooks';
import { defineFragments, fragment, mutation, query } from './define';
import './profiles';
import {
  type GreetingComponent,
  type HomeFeedComponent,
  type HomeFeedPage,
  type HomeRecipe,
  homeFeedSelections,
  type Story,
  type StoryComponent,
  selectMediaSource,
} from './homeFeedTypes';

/**
 * Turns the union into a map from type name to record type, so the key `TrailerComponent` holds
 * the union member with that `__typename`. A new member of the union gets its entry without a
 * change here.
 */
type ComponentFragments = {
  [Name in HomeFeedComponent['__typename']]: Extract<HomeFeedComponent, { __typename: Name }>;
};

/**
 * `FieldsOfText` looks up spreads such as `'...Story'` in this interface. Without an entry, a
 * spread counts as selecting no fields, and `RequireAllFields` would report them as missing.
 */
declare module './selections' {
  interface Fragments extends ComponentFragments {
    HomeRecipe: HomeRecipe;
    Story: Story;
    RecipeTotalLikes: { total_likes: number | null };
  }
}

/** The phone's local time, written as if it were UTC: `getTimezoneOffsetDate().toISOString()`. */
interface LocalTime {
  /**
   * At 18:30 in a zone two hours ahead of UTC, this reads 18:30Z and not 16:30Z.
   */
  timestamp: string;
}

export const HomeRecipeFragmentDoc = fragment('HomeRecipe', 'Recipe', [
  'recipe_id',
  'cover_photo',
  selectMediaSource('coverPhoto'),
  'cover_trailer',
  selectMediaSource('coverTrailer'),
  'total_likes',
  'name',
  'device_used',
  'difficulty_level',
  'total_time',
  { tags: ['name'] },
  'deviceName @client',
  'liked',
  { profiles: ['...ProfileRecipe'] },
]);

export const StoryFragmentDoc = fragment('Story', 'Story', [
  'story_id',
  'name',
  { recipes: ['...HomeRecipe'] },
  'image',
  selectMediaSource('image'),
  'recommendation_id',
]);

/**
 * `Object.keys` returns plain strings. The cast holds because `homeFeedSelections` must have
 * exactly the type names of the union as its keys.
 */
const componentNames = Object.keys(homeFeedSelections) as HomeFeedComponent['__typename'][];

/**
 * A new type of component needs its own name in this list to be exported, while the feed query
 * picks it up through `componentNames`.
 */
export const {
  StoryComponent: StoryComponentFragmentDoc,
  GreetingComponent: GreetingComponentFragmentDoc,
  TrailerComponent: TrailerComponentFragmentDoc,
  HowtosComponent: HowtosComponentFragmentDoc,
  ChefTipComponent: ChefTipComponentFragmentDoc,
  BannerComponent: BannerComponentFragmentDoc,
  KitchenInsightComponent: KitchenInsightComponentFragmentDoc,
  TrendingComponent: TrendingComponentFragmentDoc,
} = defineFragments(homeFeedSelections);

/** Fragment for writing a new number of likes into the cache. */
export const RecipeTotalLikesFragmentDoc: TypedDocumentNode<{ total_likes: number | null }> = fragment(
  'RecipeTotalLikes',
  'Recipe',
  ['total_likes'],
);

/**
 * The greeting fragment contains `greeting(timestamp)`, which reads the operation's variable, so a
 * query that spreads this fragment must declare `timestamp`. For the next page, pass the `after`
 * of the last answer.
 */
export const GetHomeFeedDocument: TypedDocumentNode<
  { homeFeed: HomeFeedPage | null },
  LocalTime & { after?: string | null }
> = query('GetHomeFeed', {
  variables: { after: 'String', timestamp: 'AWSDateTime!' },
  field: 'homeFeed',
  select: ['after', 'has_more', 'total', { data: componentNames.map((name) => `...${name}` as const) }],
});
export const useGetHomeFeedQuery = createQueryHook(GetHomeFeedDocument);
export const useGetHomeFeedLazyQuery = createLazyQueryHook(GetHomeFeedDocument);

/** Reloads two components of the feed. The response updates them in the cache. */
export const GetHomeFeedGreetingAndStoriesDocument: TypedDocumentNode<
  { greeting: GreetingComponent | null; stories: StoryComponent | null },
  LocalTime
> = query('GetHomeFeedGreetingAndStories', {
  variables: { timestamp: 'AWSDateTime!' },
  select: [
    { 'greeting(timestamp)': ['...GreetingComponent'] },
    { 'stories(timestamp)': ['...StoryComponent'] },
  ],
});
export const useGetHomeFeedGreetingAndStoriesQuery = createQueryHook(GetHomeFeedGreetingAndStoriesDocument);
export const useGetHomeFeedGreetingAndStoriesLazyQuery = createLazyQueryHook(
  GetHomeFeedGreetingAndStoriesDocument,
);

/**
 * Loads one story component by its position in the feed, which is also its id.
 */
export const GetStoriesComponentDocument: TypedDocumentNode<
  { storiesComponent: StoryComponent | null },
  { order: number }
> = query('GetStoriesComponent', {
  variables: { order: 'Int!' },
  field: 'storiesComponent',
  select: ['...StoryComponent'],
});
export const useGetStoriesComponentQuery = createQueryHook(GetStoriesComponentDocument);
export const useGetStoriesComponentLazyQuery = createLazyQueryHook(GetStoriesComponentDocument);

export const GetHomeRecipeDocument: TypedDocumentNode<{ recipe: HomeRecipe | null }, { recipe_id: string }> =
  query('GetHomeRecipe', {
    variables: { recipe_id: 'ID!' },
    field: 'recipe',
    select: ['...HomeRecipe'],
  });
export const useGetHomeRecipeQuery = createQueryHook(GetHomeRecipeDocument);
export const useGetHomeRecipeLazyQuery = createLazyQueryHook(GetHomeRecipeDocument);

/**
 * The list is one level deeper than the root field: read `data.recipes.recipes`, and expect null
 * at both levels.
 */
export const GetHomeRecipesDocument: TypedDocumentNode<
  { recipes: { recipes: HomeRecipe[] | null } | null },
  { ids?: string[] }
> = query('GetHomeRecipes', {
  variables: { ids: '[ID]' },
  field: 'recipes',
  select: [{ recipes: ['...HomeRecipe'] }],
});
export const useGetHomeRecipesQuery = createQueryHook(GetHomeRecipesDocument);
export const useGetHomeRecipesLazyQuery = createLazyQueryHook(GetHomeRecipesDocument);

/**
 * The answer has the new `liked` but no `total_likes`. A changed number of likes therefore needs
 * its own cache write, for which `RecipeTotalLikesFragmentDoc` has the matching shape.
 */
export const UpdateRecipeLikeDocument: TypedDocumentNode<
  { recipeLikedUpdate: { recipe_id: string; liked: boolean | null } | null },
  { liked: boolean; recipe_id: string }
> = mutation('UpdateRecipeLike', {
  variables: { liked: 'Boolean!', recipe_id: 'ID!' },
  field: 'recipeLikedUpdate',
  select: ['recipe_id', 'liked'],
});
export const useUpdateRecipeLikeMutation = createMutationHook(UpdateRecipeLikeDocument);
