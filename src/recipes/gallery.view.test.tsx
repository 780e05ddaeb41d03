import { useState } from 'react';
import { beforeEach, expect } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { searchActionCreators } from '@/state/search/actions';
import { DialogStage } from '@/testing/DialogStage';
import { GalleryPage, showFrenchOnAllScreens, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { RecipeCard } from './cards/RecipeCard';
import { CarouselCard } from './lists/CarouselCard';
import { createHits, openRecipesTab } from './search/testing';
import { createFullRecipe, openRecipe } from './testing';

await Promise.all([
  import('./page/RecipeOverview'),
  import('./page/PrepIngredient'),
  import('./home/RecipesHome'),
  import('@/ui/design/legacy/drawer/DrawerPanel'),
]);

showFrenchOnAllScreens();

beforeEach(() => page.viewport(360, 1400));

const button = (name: string | RegExp) => page.getByRole('button', { name }).first();

const recipe = createFullRecipe();
/** Recipe with short texts. The app cuts off long ones until the user presses "Read More". */
const brief = {
  ...recipe,
  description: 'Crisp at the edge and soft in the middle.',
  steps: recipe.steps.map((step) => ({ ...step, description: 'Put the rack in the middle.' })),
};

/** Returns a function that opens the recipe and presses the given controls. */
const show =
  (...presses: (() => { click: () => Promise<void> })[]) =>
  async () => {
    await openRecipe({ recipe: brief, counts: [3, 0, 12, 40, 90] });
    await expect.element(page.getByText('MORE DELICIOUS RECIPES')).toBeInTheDocument();
    for (const press of presses) await press().click();
  };

const { cover_photo: uri } = recipe;
const card = {
  name: 'Chocolate Chip Cookies',
  device: 'Torvel MiniOven',
  time: '1 hr 30 min',
  image: { uri },
};

/** Returns a function that opens a search with selected tags and `total` results. */
const search = (total: number) => async () => {
  const selectedTags = ['Easy', 'Medium'].map((tag) => ({ section: 'difficulty_levels', tag }));
  const { service, dispatch } = await openRecipesTab({
    histories: ['stew'],
    // One recipe is enough, because further ones would be outside the screen.
    popularRecipesState: { data: createHits(1), loading: false, error: null },
  });
  service.total = total;
  await page.getByRole('textbox').click();
  dispatch(searchActionCreators.setSelectedTags(selectedTags));
};

function Cards() {
  const [{ store }] = useState(() => startTestStore());
  return (
    <DialogStage store={store}>
      <GalleryPage>
        <RecipeCard {...card} size="small" liked={true} likedAmount={1250} applianceName="Grill" />
        <RecipeCard {...card} hasHeader={false} />
        <RecipeCard {...card} variant="cover" likedAmount={3} />
        <CarouselCard {...card} liked={true} likedAmount={1250} applianceName="Grill" username="chef" />
      </GalleryPage>
    </DialogStage>
  );
}

testGallery({
  name: 'recipe',
  views: {
    page: show(),
    steps: show(() => page.getByRole('tab', { name: 'INSTRUCTIONS' })),
    ratings: show(() => button(/Ratings$/)),
    rate: show(
      () => button('Tap here to rate'),
      () => page.getByRole('radio', { name: '5 stars' }),
    ),
    more: show(() => button(/^More$/)),
    list: show(
      () => button(/^More$/),
      () => button('Share Ingredients'),
    ),
    ingredients: show(() => button('START GUIDED COOKING')),
    cards: <Cards />,
    filters: search(12),
    found: async () => {
      await search(3)();
      await button('View 3 Results').click();
      await expect.element(page.getByText('RELATED RECIPES')).toBeInTheDocument();
    },
    nothing: async () => {
      await search(0)();
      await expect.element(button('No Results')).toBeInTheDocument();
      await page.getByRole('textbox').fill('unicorn');
      await userEvent.keyboard('{Enter}');
      await expect.element(page.getByText('POPULAR RECIPES')).toBeInTheDocument();
    },
  },
});
