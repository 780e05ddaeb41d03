import { memo } from 'react';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { Camera } from './Camera';

export interface RecipeCameraParams {
  /** Where a picture leads; without it, back to the screen that wanted one. */
  forwardRoute?: ScreenName;
  recipeName?: string;
}

/** The camera as a screen, for one photo. */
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
