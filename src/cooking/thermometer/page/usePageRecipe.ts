import { useState } from 'react';
import { shallowEqual } from 'react-redux';
import { isRecipeCookOnThisPhone } from '@/devices/cooks/tracking/lifecycle';
import { useAppSelector } from '@/state/access/hooks';
import type { DocumentCook } from '@/state/guidedCookingV2/record';
import { useCloseScreenWhen } from '@/state/hooks/useCloseScreenWhen';
import type { RootState } from '@/state/slices';
import { type CookRoute, pageCookSelector } from './pageSession';

export type PageRecipe = Pick<DocumentCook, 'recipeId' | 'recipeKey' | 'recipeName'>;

function selectRecipe(state: RootState, route: CookRoute): PageRecipe | undefined {
  const cook: DocumentCook | undefined = pageCookSelector(state, route);
  if (!cook || !isRecipeCookOnThisPhone(cook)) return undefined;
  const { recipeId, recipeKey, recipeName } = cook;
  return { recipeId, recipeKey, recipeName };
}

/**
 * Returns the recipe to which the page's cook belongs, if the user follows it on this phone. The page then only links
 * to the recipe, so it closes when the cook is over.
 */
export function usePageRecipe(route: CookRoute): PageRecipe | undefined {
  const subject = route.sessionId ?? route.probeAddress;
  const recipe = useAppSelector((state) => selectRecipe(state, route), shallowEqual);
  const isCooking = useAppSelector((state) => !!pageCookSelector(state, route));
  const [recipeSubject, setRecipeSubject] = useState<string>();
  if (recipe && recipeSubject !== subject) setRecipeSubject(subject);
  useCloseScreenWhen(!isCooking && recipeSubject === subject, false);
  return recipe;
}
