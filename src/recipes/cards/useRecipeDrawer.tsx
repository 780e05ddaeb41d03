import { useCallback, useState } from 'react';
import { RecipeDrawer, type RecipeDrawerProps } from './RecipeDrawer';

/** Returns one drawer for all recipes of a list, and the function that opens it for one of them. */
export function useRecipeDrawer() {
  const [isOpen, setOpen] = useState(false);
  const [recipe, setRecipe] = useState<RecipeDrawerProps['recipe']>();
  const close = useCallback(() => setOpen(false), []);
  const openDrawer = useCallback((chosen: RecipeDrawerProps['recipe']) => {
    setRecipe(chosen);
    setOpen(true);
  }, []);
  return { openDrawer, drawer: <RecipeDrawer open={isOpen} onClosed={close} recipe={recipe} /> };
}
