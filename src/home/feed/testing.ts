/*
 * Builds recipes with fixed default values and writes them to the GraphQL cache, under the same
 * query and `recipe_id` that a reader has to use to find them.
 */
import { imageAssets } from '@/assets/imageAssets';
import { cache } from '@/cloud/graphql/client';
import { GetHomeRecipeDocument } from '@/cloud/graphql/documents/homeFeed';
import type { HomeRecipe } from '@/cloud/graphql/documents/homeFeedTypes';

export const picture = { uri: imageAssets.recipe as unknown as string };

/**
 * `changes` is spread last, so a given field replaces its default, even with null.
 * `createHomeRecipe('soup')` gets the name `The soup`.
 */
export const createHomeRecipe = (recipe_id: string, changes: Partial<HomeRecipe> = {}): HomeRecipe => ({
  recipe_id,
  name: `The ${recipe_id}`,
  cover_photo: picture.uri,
  cover_trailer: `https://example.com/films/${recipe_id}.mp4`,
  total_likes: 7,
  liked: false,
  device_used: 'TV11',
  difficulty_level: 'Easy',
  total_time: 3900,
  tags: [{ name: null }, { name: 'Dinner' }, { name: 'Family' }],
  profiles: [],
  coverPhotoSource: picture,
  coverTrailerSource: picture,
  deviceName: null,
  ...changes,
});

/** Writes a recipe to the GraphQL cache, where trailers read it. */
export function cacheHomeRecipe(recipe: HomeRecipe): void {
  const { recipe_id } = recipe;
  // `profile` is split from its link because each of the two needs its own type name. A null tag
  // stays null.
  const records = {
    tags: recipe.tags?.map((tag) => tag && { __typename: 'Tag', ...tag }),
    profiles: recipe.profiles?.map(({ profile, ...link }) => ({
      __typename: 'ProfileRecipe',
      ...link,
      profile: { __typename: 'Profile', ...profile },
    })),
  };
  // `records` comes last, so that its lists with type names replace the plain ones.
  const data = { recipe: { __typename: 'Recipe', ...recipe, ...records } as unknown as HomeRecipe };
  cache.writeQuery({ query: GetHomeRecipeDocument, variables: { recipe_id }, data });
}
