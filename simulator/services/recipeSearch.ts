/*
 * Serves the recipe search, its suggestions and the lists of similar recipes. Filtering and
 * sorting happen in `findRecipes`; the search handler cuts a page out of its result and reduces
 * each hit to the requested fields. Similar recipes skip those filters and are ranked by shared
 * tags instead.
 */
import type { Cloud } from '../cloud.ts';
import { recipes as documents, type RecipeDocument } from '../content/recipes.ts';
import { route } from '../frame/rest.ts';
import { findRecipe, findRecipes, serializeRecipe, toSearchHit } from './recipes.ts';
import { suggestTerms } from './recipeText.ts';

/** Reduces a value to the given paths. For example, "tags.tag.name" keeps the names of a recipe's tags. */
function pick(value: unknown, paths: readonly string[]): unknown {
  // Arrays use up no part of a path: "tags.tag.name" becomes "tag.name" for each element of
  // `tags`, then "name" inside `tag`.
  if (Array.isArray(value)) return value.map((element) => pick(element, paths));
  if (value === null || typeof value !== 'object') return value;
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, member]) => {
      // A member named in full is kept whole, even if a deeper path into it is given as well.
      if (paths.includes(name)) return [[name, member]];
      // The dot in the prefix keeps a path such as "tags.tag" from matching a member called "tag".
      const deeper = paths
        .filter((path) => path.startsWith(`${name}.`))
        .map((path) => path.slice(name.length + 1));
      return deeper.length > 0 ? [[name, pick(member, deeper)]] : [];
    }),
  );
}

/** A search result. Without `fields` it contains the whole recipe. */
const writeHit = (cloud: Cloud, recipe: RecipeDocument, fields?: string) => {
  const whole = serializeRecipe(cloud, recipe);
  return { _id: recipe.recipe_id, _source: fields ? pick(whole, fields.split(',')) : whole };
};

const MAX_SIMILAR = 6;

/** Recipes that have the most tags in common with the given ones. */
function findSimilar(cloud: Cloud, ids: string[]) {
  // The device counts like one more tag, so sharing it adds one point.
  const listTags = ({ tags: marks, device_used }: RecipeDocument) => [
    ...marks.map(({ tag_id }) => tag_id),
    device_used,
  ];
  // An unknown id ends the request with a 404 error here.
  const wantedTags = new Set(ids.flatMap((id) => listTags(findRecipe(id))));
  const countCommonTags = (recipe: RecipeDocument) =>
    listTags(recipe).filter((mark) => wantedTags.has(mark)).length;
  // Recipes with nothing in common aren't removed, so they can fill the last places. Ties keep the
  // catalogue's order.
  return documents
    .filter(({ recipe_id }) => !ids.includes(recipe_id))
    .toSorted((one, other) => countCommonTags(other) - countCommonTags(one))
    .slice(0, MAX_SIMILAR)
    .map((recipe) => toSearchHit(cloud, recipe));
}

export const recipeSearch = [
  route({
    method: 'GET',
    path: '/search',
    auth: 'none',
    query: {
      ids: 'text?',
      search_text: 'text?',
      fields: 'text?',
      size: 'number?',
      from: 'number?',
      sort_by: 'text?',
      difficulty_levels: 'text?',
      conveniences: 'text?',
      diets: 'text?',
      tags: 'text?',
      meals: 'text?',
      cuisines: 'text?',
      occasions: 'text?',
      device_category_id: 'text?',
      device_used: 'text?',
      appliances: 'text?',
    },
    handle({ query: { fields, size = 10, from = 0, ...filters } }, cloud) {
      // The total counts all matches, not the page: with 25 matches, `from` 20 and `size` 10, the
      // answer has 5 hits and a total of 25.
      const found = findRecipes(cloud, filters);
      const page = found.slice(from, from + size);
      return {
        hits: { total: { value: found.length }, hits: page.map((recipe) => writeHit(cloud, recipe, fields)) },
      };
    },
  }),
  route({
    method: 'GET',
    path: '/search-suggest',
    auth: 'none',
    query: { search_text: 'text?' },
    handle: ({ query: { search_text = '' } }) => ({
      suggest: { 'tag-suggestions': [{ text: search_text, options: suggestTerms(search_text) }] },
    }),
  }),
  route({
    method: 'GET',
    path: '/more-like-this',
    auth: 'none',
    query: { recipeIds: 'text' },
    handle: ({ query }, cloud) => ({ hits: { hits: findSimilar(cloud, query.recipeIds.split(',')) } }),
  }),
  route({
    method: 'GET',
    path: '/recipes/{recipe_id}/more_like_this',
    auth: 'none',
    handle: ({ params }, cloud) => ({ hits: { hits: findSimilar(cloud, [params.recipe_id]) } }),
  }),
];
