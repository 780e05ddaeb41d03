import { put, select, takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { favoriteActionCreators as favorites } from '@/state/favorite/actions';
import { likesRecipesSelector } from '@/state/favorite/selectors';
import { pressAgain, pressTwice, repeatedPressesMs } from '@/testing/doublePresses';
import { renderApp } from '@/testing/renderApp';

await Promise.all([import('../lists/Favorites'), import('./SeeAllFavoriteRecipes')]);

const write = (count: number, name: string, device_used: string) =>
  Array.from({ length: count }, (_, index) => ({
    recipe_id: `${name}-${index}`,
    name: `${name} ${index + 1}`,
    device_used,
  }));

/** Returns a saga that responds to requests for liked recipes, page by page. */
const servePages = (likes: ReturnType<typeof write>) =>
  function* () {
    yield* takeEvery(favorites.getLikedRecipes, function* ({ payload: isFirst }) {
      const loadedCount = isFirst ? 10 : (yield* select(likesRecipesSelector)).length;
      const data = likes.slice(0, loadedCount + 10);
      yield* put(favorites.getLikedRecipesSuccess({ data, hasMore: data.length < likes.length }));
    });
  };

test('each appliance shows a few liked recipes and a link to all, on whichever page they are', async () => {
  // Make the window high enough to show the end of the list.
  await page.viewport(390, 1100);
  const likes = [...write(51, 'Toast', 'OVEN'), ...write(3, 'Roast', 'HUB'), ...write(6, 'Stew', 'POT')];
  const { actions, getScreen } = await renderApp({
    routes: [{ name: 'Main' }, { name: 'Favorites' }],
    families: [
      servePages(likes),
      function* () {
        yield* takeEvery(favorites.likeUnlikeRecipe, function* ({ payload }) {
          yield* put(favorites.removeLikedRecipe(payload.recipeId));
        });
      },
    ],
    state: {
      Network: { netInfo: { isInternetReachable: true } as never },
      Device: {
        categories: {
          st: { category_id: 'st', name: 'Torvel Quill' },
          sc: { category_id: 'sc', name: 'Torvel Cooker' },
          so: { category_id: 'so', name: 'Torvel MiniOven' },
        },
        models: {
          HUB: { model_number: 'HUB', category_id: 'st', name: 'Hub' },
          POT: { model_number: 'POT', category_id: 'sc', name: 'Pot' },
          OVEN: { model_number: 'OVEN', category_id: 'so', name: 'Oven' },
        },
      },
      Favorite: {
        likedRecipesMap: Object.fromEntries(likes.map(({ recipe_id }) => [recipe_id, true])),
      },
    },
  });
  const cards = () =>
    page.getByRole('button', { name: /^(Hub|Pot|Oven|Torvel \w+) ?(Roast|Stew|Toast) \d$/ });
  await expect.element(page.getByText('TORVEL QUILL')).toBeInTheDocument();
  await expect.poll(() => cards().elements().length).toBe(3 + 5 + 5);

  // Only rows with more than three recipes have this button.
  const more = page.getByRole('button', { name: 'See All' });
  expect(more.elements()).toHaveLength(2);
  await more.first().click();
  await vi.waitFor(() => expect(getScreen()).toBe('SeeAllFavoriteRecipes'));
  await expect
    .element(page.getByRole('heading', { name: 'Liked Recipes - Torvel Cooker' }))
    .toBeInTheDocument();
  await expect.element(page.getByRole('button', { name: /Stew 6$/ }).first()).toBeInTheDocument();

  // After the first press, the next recipe moves under the finger. The second press must not affect it.
  await pressTwice(page.getByRole('switch', { name: 'Like: Stew 1' }).last());
  await expect.poll(() => page.getByText('Stew 1', { exact: true }).elements()).toEqual([]);
  const like = (name: string) => page.getByRole('switch', { name: `Like: ${name}` }).last();
  // Later presses by an impatient user don't affect the next recipe either.
  await pressAgain(like('Stew 2'), repeatedPressesMs, () => like('Stew 3').click({ trial: true }));
  expect(actions.filter(favorites.likeUnlikeRecipe.match).map(({ payload }) => payload)).toEqual([
    { recipeId: 'Stew-0', like: false },
    { recipeId: 'Stew-1', like: false },
  ]);
});
