import { useState } from 'react';
import { shallowEqual } from 'react-redux';
import { isLedHere } from '@/devices/cooks/tracking/lifecycle';
import { useAppSelector } from '@/state/access/hooks';
import type { DocumentRecord } from '@/state/guidedCookingV2/record';
import { useLeaving } from '@/state/hooks/useLeaving';
import type { RootState } from '@/state/slices';
import { type CookRoute, pageCookSelector } from './pageSession';

export type PageRecipe = Pick<DocumentRecord, 'recipeId' | 'recipeKey' | 'recipeName'>;

function selectRecipe(state: RootState, route: CookRoute): PageRecipe | undefined {
  const cook: DocumentRecord | undefined = pageCookSelector(state, route);
  if (!cook || !isLedHere(cook)) return undefined;
  const { recipeId, recipeKey, recipeName } = cook;
  return { recipeId, recipeKey, recipeName };
}

/** The recipe of this phone that a page's cook belongs to. The page goes with it: it has shown nothing of the cook itself. */
export function usePageRecipe(route: CookRoute): PageRecipe | undefined {
  const subject = route.sessionId ?? route.probeAddress;
  const recipe = useAppSelector((state) => selectRecipe(state, route), shallowEqual);
  const isCooking = useAppSelector((state) => !!pageCookSelector(state, route));
  const [led, setLed] = useState<string>();
  if (recipe && led !== subject) setLed(subject);
  useLeaving(!isCooking && led === subject, false);
  return recipe;
}
