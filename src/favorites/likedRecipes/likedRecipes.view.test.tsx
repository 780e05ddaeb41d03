import { put, takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { favoriteActionCreators as favorites } from '@/state/favorite/actions';
import { pressTwice } from '@/testing/doublePresses';
import { renderApp } from '@/testing/renderApp';

await Promise.all([import('../lists/Favorites'), import('./SeeAllFavoriteRecipes')]);

const write = (count: number, name: string, device_used: string) =>
  Array.from({ length: count }, (_, index) => ({
    recipe_id: `${name}-${index}`,
    name: `${name} ${index + 1}`,
    device_used,
  }));

test('a few liked recipes of each kind lead to all of them, which ask for more and lose what is unliked', async () => {
  // High enough for the end of the list to show.
  await page.viewport(390, 1100);
  const likedRecipes = [...write(3, 'Roast', 'HUB'), ...write(6, 'Stew', 'POT')];
  const { actions, getScreen } = await renderApp({
    routes: [{ name: 'Main' }, { name: 'Favorites' }],
    families: [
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
        },
        models: {
          HUB: { model_number: 'HUB', category_id: 'st', name: 'Hub' },
          POT: { model_number: 'POT', category_id: 'sc', name: 'Pot' },
        },
      },
      Favorite: {
        likedRecipes,
        likedRecipesHasMore: true,
        likedRecipesMap: Object.fromEntries(likedRecipes.map(({ recipe_id }) => [recipe_id, true])),
      },
    },
  });
  const cards = () => page.getByRole('button', { name: /^(Hub|Pot|Torvel Cooker) ?(Roast|Stew) \d$/ });
  const asked = () => actions.filter(favorites.getLikedRecipes.match).map(({ payload }) => payload);
  await expect.element(page.getByText('TORVEL QUILL')).toBeInTheDocument();
  await expect.poll(() => cards().elements().length).toBe(3 + 5);
  expect(asked()).toEqual([true]);

  // Only the longer row has more to show.
  await page.getByRole('button', { name: 'See All' }).click();
  await vi.waitFor(() => expect(getScreen()).toBe('SeeAllFavoriteRecipes'));
  await expect
    .element(page.getByRole('heading', { name: 'Liked Recipes - Torvel Cooker' }))
    .toBeInTheDocument();
  await expect.element(page.getByRole('button', { name: /Stew 6$/ }).first()).toBeInTheDocument();
  await vi.waitFor(() => expect(asked()).toEqual([true, false]));

  // The next recipe is under the finger before the second half of the press.
  await pressTwice(page.getByRole('switch', { name: 'Like: Stew 1' }).last());
  await expect.poll(() => page.getByText('Stew 1', { exact: true }).elements()).toEqual([]);
  expect(actions.filter(favorites.likeUnlikeRecipe.match).map(({ payload }) => payload)).toEqual([
    { recipeId: 'Stew-0', like: false },
  ]);
});
