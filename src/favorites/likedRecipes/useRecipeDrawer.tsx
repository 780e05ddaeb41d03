import { useCallback, useState } from 'react';
import { RecipeDrawer } from '@/recipes/cards/RecipeDrawer';
import type { RecipeSummary } from '@/state/recipe/types';

/** The drawer of a list's recipes, and what opens it for one of them. */
export function useRecipeDrawer() {
  const [isOpen, setOpen] = useState(false);
  const [recipe, setRecipe] = useState<RecipeSummary>();
  const close = useCallback(() => setOpen(false), []);
  const openDrawer = useCallback((chosen: RecipeSummary) => {
    setRecipe(chosen);
    setOpen(true);
  }, []);
  return { openDrawer, drawer: <RecipeDrawer open={isOpen} onClosed={close} recipe={recipe} /> };
}
