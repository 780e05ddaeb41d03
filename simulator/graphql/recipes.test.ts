/*
 * Tests likes, ratings and shopping baskets as two signed-in users see them. Each test gets a new
 * simulator with an empty database in memory, so counts start from the sample content alone. The
 * second user shows what is shared, such as the number of likes, and what is private, such as
 * ratings and baskets. Expected failures are compared as text, because sendQuery gives the error
 * message in place of data.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Simulator, startSimulator } from '../server.ts';
import { signIn } from './testCaller.ts';

let simulator: Simulator;
let ann: ReturnType<typeof signIn>;
let ben: ReturnType<typeof signIn>;

beforeEach(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
  ann = signIn(simulator, 'ann@example.com');
  ben = signIn(simulator, 'ben@example.com');
});
afterEach(() => simulator.stop());

test('likes are the same over REST and GraphQL, and each user has their own', async () => {
  const recipe = 'recipe(recipe_id: "beef-stew") { liked total_likes }';
  const likes = `${simulator.url}/recipes/recipes/beef-stew/likes`;
  // The like is made over REST and read over GraphQL, so the test fails if the two keep separate
  // records.
  await fetch(likes, { method: 'POST', headers: { Authorization: `Bearer ${ann.token}` } });
  expect(await ann.sendQuery(`{ ${recipe} }`)).toEqual({ recipe: { liked: true, total_likes: 1 } });
  // The total is shared, but liked is worked out for whoever asks.
  expect(await ben.sendQuery(`{ ${recipe} }`)).toEqual({ recipe: { liked: false, total_likes: 1 } });
  const unlike = 'recipeLikedUpdate(liked: false, recipe_id: "beef-stew") { liked total_likes }';
  expect(await ann.sendQuery(`mutation { ${unlike} }`)).toEqual({
    recipeLikedUpdate: { liked: false, total_likes: 0 },
  });
});

test('a changed rating is counted once, with its new number of stars', async () => {
  const counts = 'ratings_aggregated { three_star_count five_star_count }';
  const read = () =>
    ann.sendQuery(`{ recipe(recipe_id: "salmon-bagel") { viewer_rating { rating } ${counts} } }`);
  // Nobody has rated this recipe, not even in the sample content, so the counts are null and not
  // five zeros.
  expect((await read()).recipe).toEqual({ viewer_rating: null, ratings_aggregated: null });
  const add = 'ratingAdd(rating: { rating: 3, recipe_id: "salmon-bagel" }) { rating_id }';
  const { rating_id } = (await ann.sendQuery(`mutation { ${add} }`)).ratingAdd;
  // The same mutation again must fail, as a user has one rating for each recipe and changes it
  // with ratingUpdate.
  expect(await ann.sendQuery(`mutation { ${add} }`)).toBe('You have rated this recipe already');

  // No recipe is sent, because the stored rating already knows its own.
  const change = (tag: string, id: string) =>
    `mutation { ratingUpdate(rating_id: "${id}", rating: { rating: 5, tags: [{ rating_tag_option_id: "${tag}" }] }) { rating } }`;
  // This remark belongs to a different number of stars, so the whole change is refused.
  expect(await ann.sendQuery(change('1-too-bland', rating_id))).toBe(
    'The remark "1-too-bland" is not for 5 stars',
  );
  expect(await ann.sendQuery(change('5-delicious', 'temp_id'))).toBe('There is no such rating');
  // Somebody else's rating gets the same answer as one that doesn't exist.
  expect(await ben.sendQuery(change('5-delicious', rating_id))).toBe('There is no such rating');
  expect(await ann.sendQuery(change('5-delicious', rating_id))).toEqual({ ratingUpdate: { rating: 5 } });
  // The rating has moved from three stars to five. Had the change been stored as a second rating,
  // three_star_count would still be 1.
  expect((await read()).recipe).toEqual({
    viewer_rating: { rating: 5 },
    ratings_aggregated: { three_star_count: 0, five_star_count: 1 },
  });
});

/**
 * Every basket query selects these same fields, so idsOf and the comparisons work on any of the
 * answers.
 */
const fields = `basket_id status platform { name } recipes { basket_recipe_id recipe { recipe_id } }
  ingredients { amount selected basket_recipe_ingredient_id ingredient { name } }`;
/**
 * The ids are written into the query as text, and any number of recipes can be added in one call.
 */
const add = (basketId: string, ...ids: string[]) => `mutation { basketAddRecipes(basket: {
  basket_id: "${basketId}", platform_id: "walmart", status: ACTIVE,
  recipes: [${ids.map((id) => `{ recipe_id: "${id}" }`)}]
}) { ${fields} } }`;
const idsOf = (basket: { recipes: { recipe: { recipe_id: string } }[] }) =>
  basket.recipes.map(({ recipe }) => recipe.recipe_id);

test('a basket is ordered with its selected ingredients, and can’t be changed afterwards', async () => {
  const read = async () => (await ann.sendQuery(`{ currentBasket { ${fields} } }`)).currentBasket;
  // Reading gives an active basket even before anything was added. Its id is kept, to check that
  // the recipes end up in this very basket.
  const empty = await read();
  expect(empty).toMatchObject({ status: 'ACTIVE', platform: null, recipes: [], ingredients: [] });

  await ann.sendQuery(add('', 'salmon-bagel'));
  // The bagel recipe is sent a second time here, but must be listed only once.
  const { basketAddRecipes: basket } = await ann.sendQuery(
    add(empty.basket_id, 'salmon-bagel', 'dill-salmon'),
  );
  expect(idsOf(basket)).toEqual(['salmon-bagel', 'dill-salmon']);
  expect(basket).toMatchObject({ basket_id: empty.basket_id, platform: { name: 'Walmart' } });
  expect(basket.ingredients).toHaveLength(10);
  expect(basket.ingredients.every((line: { selected: boolean }) => line.selected)).toBe(true);

  // The first ingredient is the bagel itself. Once it is deselected, the shop's page must leave it
  // out, while the cream cheese from the same recipe stays.
  const [bagel] = basket.ingredients;
  await ann.sendQuery(`mutation { basketIngredientUpdate(
    basket_ingredient: { selected: false }, basket_recipe_ingredient_id: "${bagel.basket_recipe_ingredient_id}"
  ) { selected } }`);
  const link = `{ basketCartLink(basket_id: "${basket.basket_id}") { link } }`;
  expect(await ben.sendQuery(link)).toBe('There is no such basket');
  // The link must lead to a real page, so it is fetched and its text is checked.
  const page = await (await fetch((await ann.sendQuery(link)).basketCartLink.link)).text();
  expect(page).toContain('Walmart');
  expect(page).toContain('2 tbsp cream cheese');
  expect(page).not.toContain('bagel');

  const buy = `mutation { basketUpdate(basket_id: "${basket.basket_id}", basket: { status: PURCHASED }) { status } }`;
  expect(await ann.sendQuery(buy)).toEqual({ basketUpdate: { status: 'PURCHASED' } });
  // Buying closes the basket, and the next read must give a new, empty one with another id.
  const next = await read();
  expect(next).toMatchObject({ status: 'ACTIVE', recipes: [] });
  expect(next.basket_id).not.toBe(basket.basket_id);

  // Order a recipe again from the old basket. It must be added to the current one.
  const { basketAddRecipes: again } = await ann.sendQuery(add(basket.basket_id, 'dill-salmon'));
  expect([again.basket_id, idsOf(again)]).toEqual([next.basket_id, ['dill-salmon']]);
  const { purchasedBaskets } = await ann.sendQuery(`{ purchasedBaskets(limit: 10) { ${fields} } }`);
  // The purchased basket still has just its two recipes, so the late addition didn't reach it.
  expect(purchasedBaskets.map(idsOf)).toEqual([['salmon-bagel', 'dill-salmon']]);
});
