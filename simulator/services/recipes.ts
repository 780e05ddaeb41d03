/*
 * Finds, filters, sorts and serializes recipes, and keeps the users' likes. The recipes are fixed
 * content; only the likes are in the cloud's store, and totals are counted from them for each
 * response. A list request goes through `findRecipes`, which also sorts, and then through
 * `serializeRecipeFields`, which adds the author, writes nulls and completes media addresses.
 * Requests about a single recipe start with `findRecipe`, which throws a 404 error for an unknown
 * id.
 */
import type { Cloud } from '../cloud.ts';
import {
  cookingAppliances,
  recipes as documents,
  filterPresets,
  findDocument,
  type RecipeDocument,
  relatedRecipes,
  repeatRecipes,
  tags,
} from '../content/recipes.ts';
import { HttpError } from '../frame/http.ts';
import { expandMediaPaths } from '../frame/media.ts';
import { route } from '../frame/rest.ts';
import { authorOf, pictureOf } from './profiles.ts';
import { rateMatch } from './recipeText.ts';

interface Like {
  user_id: string;
  recipe_id: string;
}

/**
 * The key of a like is "user/recipe", so a user has at most one per recipe. `isLiked` and
 * `changeLike` must build it in the same way.
 */
export const likesOf = (cloud: Cloud) => cloud.store.records<Like>('recipe likes');

/**
 * The members of a recipe in lists. `profiles` isn't part of the document; the serializer adds it.
 */
const summaryFields = [
  'recipe_id',
  'name',
  'cover_photo',
  'cover_video',
  'cover_trailer',
  'total_time',
  'device_used',
  'difficulty_level',
  'tags',
  'devices',
  'appliance',
  'profiles',
];

/**
 * There is always an author, because `authorOf` falls back to the kitchen's own profile.
 */
function showAuthor(cloud: Cloud, recipeId: string) {
  const author = authorOf(cloud, recipeId);
  const { user_id, username } = author;
  const profile = { user_id, username, type: 'content_creator', display_picture: pictureOf(cloud, author) };
  return { profile_recipe_id: `${recipeId}-author`, profile };
}

/**
 * Zero and false are real values and stay as they are.
 */
const isNothing = (value: unknown) =>
  value === undefined || value === '' || (Array.isArray(value) && value.length === 0);

/** Replaces missing values by null, like the real service. Commands for appliances stay unchanged. */
function withNulls<Content>(content: Content): Content {
  // The check for missing values comes first, so an empty `actions` list still becomes null.
  // Otherwise `actions` and `value` are passed on whole, with no nulls written inside them.
  const write = (name: string, member: unknown) => {
    if (isNothing(member)) return null;
    return name === 'actions' || name === 'value' ? member : withNulls(member);
  };
  // Elements of an array aren't checked themselves, only the members of objects in it, so an empty
  // text in a list stays empty.
  if (Array.isArray(content)) return content.map(withNulls) as Content;
  if (content === null || typeof content !== 'object') return content;
  const members = Object.entries(content).map(([name, member]) => [name, write(name, member)]);
  return Object.fromEntries(members) as Content;
}

/** Converts a recipe for a response. The paths of its pictures and videos become addresses on this simulator. */
export function serializeRecipeFields(cloud: Cloud, recipe: RecipeDocument, fields = summaryFields) {
  // The author and the likes are added before the selection, so `fields` can name them like any
  // other member. A name that the recipe doesn't have is left out of the result rather than
  // written as null.
  const profiles = [showAuthor(cloud, recipe.recipe_id)];
  const full = { ...recipe, profiles, total_likes: countLikes(cloud, recipe) };
  const selected = Object.fromEntries(Object.entries(full).filter(([name]) => fields.includes(name)));
  return expandMediaPaths(cloud.url, withNulls(selected as Partial<typeof full>));
}

/**
 * Taking the names from the recipe itself includes new members of the content without a change
 * here.
 */
export const serializeRecipe = (cloud: Cloud, recipe: RecipeDocument) =>
  serializeRecipeFields(cloud, recipe, [...Object.keys(recipe), 'profiles', 'total_likes']);

export const isLiked = (cloud: Cloud, userId: string, recipeId: string) =>
  likesOf(cloud).get(`${userId}/${recipeId}`) !== undefined;

/** Adds or removes a user's like. A second like changes nothing. */
export function changeLike(cloud: Cloud, user_id: string, recipeId: string, liked: boolean) {
  // The lookup comes first, so liking or unliking an unknown recipe fails before the store is
  // touched. The id is taken from the document found, which keeps it equal to the one that
  // `countLikes` compares.
  const { recipe_id } = findRecipe(recipeId);
  const id = `${user_id}/${recipe_id}`;
  if (liked) likesOf(cloud).put(id, { user_id, recipe_id });
  else likesOf(cloud).remove(id);
}

function countLikes(cloud: Cloud, { recipe_id }: RecipeDocument) {
  return likesOf(cloud)
    .all()
    .filter((like) => like.recipe_id === recipe_id).length;
}

/**
 * A count of 0 is treated like none and gives the plain catalogue.
 */
const listRecipes = ({ recipeCount }: Cloud) => (recipeCount ? repeatRecipes(recipeCount) : documents);

export function findRecipe(recipeId: string): RecipeDocument {
  const recipe = findDocument(recipeId);
  if (!recipe) throw new HttpError(404, 'NotFound', 'There is no such recipe');
  return recipe;
}

/** For each filter, the type of the tags that it compares. A filter contains names of tags, separated by ",". */
const tagFilters = {
  conveniences: 'convenience',
  diets: 'diet',
  tags: 'dish',
  meals: 'course',
  cuisines: 'cuisine',
  occasions: 'occasion',
};

/**
 * One optional text for each tag filter, and the filters that compare other members of a recipe.
 */
type Filters = { [Name in keyof typeof tagFilters]?: string } & {
  ids?: string;
  search_text?: string;
  sort_by?: string;
  difficulty_levels?: string;
  device_category_id?: string;
  device_used?: string;
  appliances?: string;
};

/**
 * A missing or empty filter allows everything. Otherwise one common value is enough: "a,b" allows
 * a recipe with b and c. Values must match exactly, including capitals and spaces.
 */
const allows = (filter: string | undefined, values: (string | undefined)[]) =>
  !filter || filter.split(',').some((value) => values.includes(value));

/**
 * A recipe must pass all filters, though each filter accepts any of its values. The rating is
 * compared with undefined because 0 is a valid match, namely the rating of every recipe when there
 * is no search text.
 */
export function findRecipes(cloud: Cloud, filters: Filters): RecipeDocument[] {
  const found = listRecipes(cloud).filter(
    (recipe) =>
      allows(filters.ids, [recipe.recipe_id]) &&
      rateMatch(recipe, filters.search_text) !== undefined &&
      allows(filters.difficulty_levels, [recipe.difficulty_level]) &&
      allows(filters.device_used, [recipe.device_used]) &&
      allows(
        filters.device_category_id,
        recipe.devices.map((device) => device.category_id),
      ) &&
      allows(filters.appliances, [recipe.appliance?.name]) &&
      Object.entries(tagFilters).every(([name, type]) =>
        allows(
          filters[name as keyof typeof tagFilters],
          recipe.tags.filter(({ tag }) => tag.type === type).map(({ tag }) => tag.name),
        ),
      ),
  );
  return sort(cloud, found, filters);
}

const sortableFields = ['updated_at', 'total_time', 'difficulty_level_number', 'total_likes'] as const;

function sort(cloud: Cloud, found: RecipeDocument[], { sort_by, search_text }: Filters) {
  // Without a sort order, the best matches come first. With no search text all ratings are 0, and
  // as the sort is stable, the recipes keep their order.
  if (!sort_by) {
    const rate = (recipe: RecipeDocument) => rateMatch(recipe, search_text) ?? 0;
    return found.toSorted((one, other) => rate(other) - rate(one));
  }
  // The field names contain underscores but no hyphens, so "total_time-asc" splits cleanly into
  // field and direction.
  const [name, direction] = sort_by.split('-');
  const field = sortableFields.find((sortable) => sortable === name);
  // An unknown field or a missing direction is refused, even if no recipe was found.
  if (!field || (direction !== 'asc' && direction !== 'desc')) {
    throw new HttpError(400, 'BadRequest', `No recipes are sorted by "${sort_by}"`);
  }
  // Likes aren't part of the document, so they are counted from the store; the other fields are
  // read from the recipe.
  const rankOf = (recipe: RecipeDocument) =>
    field === 'total_likes' ? countLikes(cloud, recipe) : recipe[field];
  // Comparing with < and > works for texts as well as numbers: 3 and 5 give 0 - 1 = -1, equal
  // values give 0.
  const compare = (one: RecipeDocument, other: RecipeDocument) =>
    Number(rankOf(one) > rankOf(other)) - Number(rankOf(one) < rankOf(other));
  // Swapping the arguments, instead of reversing the result, keeps ties in their original order in
  // both directions.
  return found.toSorted((one, other) => (direction === 'asc' ? compare(one, other) : compare(other, one)));
}

export const toSearchHit = (cloud: Cloud, recipe: RecipeDocument) => ({
  _id: recipe.recipe_id,
  _source: serializeRecipeFields(cloud, recipe),
});

/**
 * The id is derived from the title, "Quick Meals" becoming "quick-meals", so a new title also
 * means a new id.
 */
export const serializeFilterPresets = (cloud: Cloud) =>
  filterPresets.map(({ asset, ...preset }) => ({
    ...preset,
    filter_preset_id: preset.title.toLowerCase().replaceAll(' ', '-'),
    asset: `${cloud.url}/media/${asset}`,
  }));

export const recipes = [
  route({
    method: 'GET',
    path: '/tags',
    auth: 'none',
    query: { show_filter: 'boolean?', type: 'text?', name: 'text?', tag_id: 'text?' },
    handle: ({ query: { type, name, tag_id } }) =>
      tags.filter(
        (tag) => allows(type, [tag.type]) && allows(name, [tag.name]) && allows(tag_id, [tag.tag_id]),
      ),
  }),
  route({ method: 'GET', path: '/appliances', auth: 'none', handle: () => cookingAppliances }),
  route({
    method: 'GET',
    path: '/recipes',
    auth: 'none',
    query: {
      disable_paging: 'boolean?',
      device_used: 'text?',
      status: 'text?',
      recipe_number: 'text?',
      ids: 'text?',
      limit: 'number?',
      after: 'text?',
      before: 'text?',
    },
    // An undefined end makes `slice` return the whole list, so `disable_paging` overrides any
    // limit.
    handle: ({ query: { ids, device_used, disable_paging, limit = 20 } }, cloud) =>
      findRecipes(cloud, { ids, device_used })
        .slice(0, disable_paging ? undefined : limit)
        .map((recipe) => serializeRecipeFields(cloud, recipe, [...summaryFields, 'total_likes'])),
  }),
  ...(['linked', 'source'] as const).map((relation) =>
    route({
      method: 'GET',
      path: `/recipes/{recipe_id}/${relation}-recipes`,
      auth: 'none',
      // The relation names the path, the lookup in the content and the member of the response, so
      // "linked" gives objects with a `linked_recipe`.
      handle({ params }, cloud) {
        const { recipe_id } = findRecipe((params as { recipe_id: string }).recipe_id);
        return relatedRecipes[relation](recipe_id).map((id) => ({
          [`${relation}_recipe`]: serializeRecipeFields(cloud, findRecipe(id)),
        }));
      },
    }),
  ),

  ...Object.entries({ POST: true, DELETE: false }).map(([method, liked]) =>
    route({
      method: method as 'POST' | 'DELETE',
      path: '/recipes/{recipe_id}/likes',
      auth: 'bearer',
      // The method decides the last argument: POST adds the like and DELETE removes it.
      handle: ({ params, caller }, cloud) => changeLike(cloud, caller.account.id, params.recipe_id, liked),
    }),
  ),
  route({
    method: 'GET',
    path: '/likes',
    auth: 'bearer',
    query: { include_dependencies: 'boolean?', after: 'text?', limit: 'number?', disable_paging: 'boolean?' },
    // The cursor is a position in the user's likes, written as text. With 45 likes and a limit of
    // 20, the pages start at 0, 20 and 40, and the last one has no cursor because 60 isn't below
    // 45. Likes removed between two requests shift the later positions. With `disable_paging` the
    // answer is a bare list without `data` and `paging`.
    handle({ query: { include_dependencies, after, limit = 20, disable_paging }, caller }, cloud) {
      const likes = likesOf(cloud)
        .all()
        .filter(({ user_id }) => user_id === caller.account.id)
        .map(({ recipe_id }) => ({
          recipe_id,
          ...(include_dependencies && { recipe: serializeRecipeFields(cloud, findRecipe(recipe_id)) }),
        }));
      if (disable_paging) return likes;
      const start = Number(after || 0);
      const end = start + limit;
      const has_more = end < likes.length;
      return {
        data: likes.slice(start, end),
        paging: { cursors: has_more ? { after: `${end}` } : {}, has_more },
      };
    },
  }),

  route({
    method: 'GET',
    path: '/recipes/categories',
    auth: 'none',
    query: { type: 'text?', active: 'boolean?' },
    // These are the tags that the `tags` filter compares, so their names can be used in it.
    handle: () => tags.filter(({ type }) => type === 'dish'),
  }),
  route({
    method: 'GET',
    path: '/chef-tips',
    auth: 'none',
    query: { active: 'boolean?', random: 'boolean?' },
    handle: () => [{ chef_tip_id: 'rest', text: 'Let meat rest before you cut it.' }],
  }),
  route({
    method: 'GET',
    path: '/filter-presets',
    auth: 'none',
    query: { type: 'text?', order_by: 'text?' },
    handle: (_request, cloud) => serializeFilterPresets(cloud),
  }),
  route({
    method: 'GET',
    path: '/greetings',
    auth: 'none',
    query: { timestamp: 'text' },
    handle: () => [{ greeting_id: 'hello', text: 'What are you cooking today?' }],
  }),
  route({ method: 'GET', path: '/howtos', auth: 'none', handle: () => [] }),
  route({
    method: 'GET',
    path: '/kitchen-insights',
    auth: 'none',
    query: { active: 'boolean?' },
    handle: () => [{ kitchen_insight_id: 'salt', text: 'Salt meat a day ahead.' }],
  }),
  route({
    method: 'GET',
    path: '/trending',
    auth: 'none',
    query: { timestamp: 'text?' },
    // All recipes are returned, not just a few; those with equal likes stay in the catalogue's
    // order.
    handle: (_request, cloud) =>
      findRecipes(cloud, { sort_by: 'total_likes-desc' }).map((recipe) =>
        serializeRecipeFields(cloud, recipe),
      ),
  }),
];
