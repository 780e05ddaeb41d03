import { getCommentRecipeFragment } from '@/comments/data/records';
import { getStore } from '@/state/access/store';
import { userIdSelector } from '@/state/auth/selectors';
import { tellFailure } from '../sending/tellFailure';

interface Unsent {
  message: string;
  photos: readonly string[];
}

interface Place {
  recipeId: string;
  /** Of the comment that it answers. */
  parentId?: string;
}

const kept = new Map<string, Unsent>();

export const getWriter = () => userIdSelector(getStore().getState());

const keyOf = ({ recipeId, parentId }: Place) => `${getWriter()} ${parentId ?? recipeId}`;

/** What the field at this place begins with. */
export const getUnsent = (place: Place): Unsent | undefined => kept.get(keyOf(place));

export const forgetUnsent = (place: Place): void => void kept.delete(keyOf(place));

/** For a comment that got no id, after the person has left its field: it waits there, and they are told. */
export function keepUnsent(place: Place, unsent: Unsent): void {
  kept.set(keyOf(place), unsent);
  const { recipeId, parentId = null } = place;
  tellFailure({ recipe_id: recipeId, parent_id: parentId, recipe: getCommentRecipeFragment(recipeId) });
}
