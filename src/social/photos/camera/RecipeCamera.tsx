import { memo } from 'react';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { Camera } from './Camera';

export interface RecipeCameraParams {
  /** Screen that opens with the new photo. If missing, the previous screen opens again. */
  forwardRoute?: ScreenName;
  recipeName?: string;
}

/** Screen with the camera, for a single photo. */
export const RecipeCamera = memo(function RecipeCamera({
  route,
}: {
  route: { params?: RecipeCameraParams };
}) {
  const { forwardRoute, recipeName } = route.params ?? {};
  const { goBack, navigate } = useAppNavigation();
  function forward() {
    if (!forwardRoute) goBack();
    else navigate(forwardRoute, forwardRoute === SCREENS.SHARE_PHOTO ? { recipeName } : undefined);
  }
  return <Camera navComponent="closeButtonAlt" onSetPicture={forward} />;
});
