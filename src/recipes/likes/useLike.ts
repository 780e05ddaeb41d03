import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { countLikes, isRecipeLiked } from './readLikes';

/** Recipe from the GraphQL service. */
interface LikedRecipe {
  recipe_id?: string;
  liked?: boolean | null;
  total_likes?: number | null;
}

interface Like {
  liked: boolean;
  /** Number of users who like the recipe. */
  likedAmount: number;
  toggleLike: () => void;
}

/**
 * Returns whether the user likes a recipe, and its number of likes. The store takes precedence over the recipe's own
 * fields, so that all views show the same likes.
 */
function useLikes({ recipe_id: id = '', liked, total_likes }: LikedRecipe) {
  const known = useAppSelector((state) => isRecipeLiked(state, id));
  const count = useAppSelector((state) => countLikes(state, id, total_likes));
  return { liked: known ?? liked ?? false, likedAmount: count ?? 0 };
}

/** For a recipe from the recipes service: returns its likes, and a function that likes or unlikes it. */
export function useLike(recipeId: string): Like {
  const { likeUnlikeRecipe } = useSliceActions('Favorite');
  const shown = useLikes({ recipe_id: recipeId });
  return {
    ...shown,
    toggleLike() {
      if (!shown.liked) impactLight();
      likeUnlikeRecipe({ recipeId, like: !shown.liked });
    },
  };
}

/**
 * Returns the likes of a recipe in the feed or in a story, and a function that likes or unlikes the recipe.
 * `toggleLike` doesn't vibrate, because the buttons there give their own feedback when pressed.
 */
export function useRecipeLikes(recipe: LikedRecipe): Like {
  const { likeUnlikeRecipe } = useSliceActions('Favorite');
  const shown = useLikes(recipe);
  const { recipe_id: recipeId } = recipe;
  return {
    ...shown,
    toggleLike() {
      if (recipeId) likeUnlikeRecipe({ recipeId, like: !shown.liked, byGraphql: true });
    },
  };
}
