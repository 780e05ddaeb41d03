/*
 * Renders the guided cooking drawers and the ingredient rows as gallery views. Each view mounts
 * the same kitchen with its own store, and either lists the rows or opens one dialog. Open dialogs
 * are closed after each test, so they don't carry over into the next view.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { afterEach } from 'vitest';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { IngredientItem } from '@/ui/shared/ingredients/IngredientItem';
import { IngredientItemVariantEnum } from '@/ui/shared/ingredients/useIngredient';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { createDonenessCommand, createGuidedKitchenState, createRecipe, guidedIds } from '../testing';

/**
 * The levels are out of order on purpose, so the doneness view also shows them sorted.
 */
const recipe = createRecipe(
  'chocolate-chip-cookies',
  createDonenessCommand('Well Done', 'Rare', 'Medium Rare', 'Medium', 'Medium Well'),
);
/**
 * Keeps the first ingredient and those from the fifth on, to limit the rows. The row indexes below
 * count within this shorter list.
 */
const ingredients = recipe.ingredients.filter((_, index) => index === 0 || index > 3);

/**
 * Without `open` it shows the ingredient rows in each variant; with it, the page stays empty
 * behind the dialog.
 */
function Kitchen({ open }: { open?: () => unknown }) {
  // The initializer runs once per mount, so a re-render keeps the same store instead of resetting
  // the kitchen.
  const [{ store }] = useState(() =>
    startTestStore({ state: createGuidedKitchenState({ recipe, done: 2 }) }),
  );
  // Runs after the stage has mounted, so the dialog has a place to appear. `void` drops the result
  // of `open`, which React would otherwise take for a cleanup function.
  useEffect(() => void open?.(), [open]);
  return (
    <DialogStage store={store}>
      <View style={{ flex: 1 }}>
        {!open && (
          <GalleryPage>
            {Object.values(IngredientItemVariantEnum).map((variant) =>
              ingredients.map((ingredient, index) => (
                <IngredientItem
                  key={variant + ingredient.name}
                  {...{ variant, ingredient }}
                  checked={index === 0}
                  disabled={index === 2}
                  hasVideo={index < 2}
                  hasScale={index === 1}
                />
              )),
            )}
          </GalleryPage>
        )}
      </View>
    </DialogStage>
  );
}

afterEach(closeDialogs);

// The different keys make React mount a new kitchen for each view, with a new store and a new run
// of the effect that opens the dialog.
testGallery({
  name: 'guided',
  minTexts: 2,
  views: {
    rows: <Kitchen key="rows" />,
    cooker: <Kitchen key="cooker" open={() => modalPortal.show('ApplianceDrawer', { deviceId: 'cooker' })} />,
    doneness: <Kitchen key="doneness" open={() => modalPortal.show('DonenessDrawer', guidedIds)} />,
    ingredients: (
      <Kitchen key="ingredients" open={() => modalPortal.show('IngredientDrawer', { recipeId: 'recipe' })} />
    ),
    probe: (
      <Kitchen key="probe" open={() => modalPortal.show('ProbeInfoDrawer', { probeAddress: 'probe' })} />
    ),
  },
});
