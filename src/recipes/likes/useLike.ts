import { impactLight } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { countLikes, findLike } from './readLikes';

/** A recipe as the GraphQL service sends it. */
interface LikedRecipe {
  recipe_id?: string;
  liked?: boolean | null;
  total_likes?: number | null;
}

interface Like {
  /** Whether the person likes it. */
  liked: boolean;
  /** How many people do. */
  likedAmount: number;
  toggleLike: () => void;
}

/** What the phone knows holds for every view, so that all show the same heart and number. */
function useLikes({ recipe_id: id = '', liked, total_likes }: LikedRecipe) {
  const known = useAppSelector((state) => findLike(state, id));
  const count = useAppSelector((state) => countLikes(state, id, total_likes));
  return { liked: known ?? liked ?? false, likedAmount: count ?? 0 };
}

/** The heart of a recipe that came from the recipes service. */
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

/** The heart of a recipe of the feed or of a story, whose buttons answer a press themselves. */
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
