import { buildDeepLink } from '@/navigation/linkPaths';
import { SCREENS } from '@/navigation/screens';
import { useDeepLink } from './useDeepLink';

interface SharedRecipe {
  recipe_id: string;
  name?: string;
  description?: string;
  cover_photo?: string;
}

export function useShareRecipe({ recipe_id, name, description, cover_photo }: SharedRecipe) {
  const share = useDeepLink();
  return () =>
    share({
      deepLink: buildDeepLink(SCREENS.STORIES, { recipeId: recipe_id }),
      params: { description, image: cover_photo, title: name },
    });
}
