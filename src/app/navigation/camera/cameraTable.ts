import { defineRoutes } from '@/app/navigation/defineRoutes';
import { lazyScreen } from '@/app/navigation/lazyScreen';
import { SCREENS } from '@/navigation/screens';

export const cameraRoutes = defineRoutes([
  {
    name: SCREENS.CAMERA,
    component: lazyScreen(async () => (await import('@/social/photos/camera/RecipeCamera')).RecipeCamera),
  },
  {
    name: SCREENS.SHARE_PHOTO,
    component: lazyScreen(
      async () => (await import('@/social/photos/share/ShareRecipePhoto')).ShareRecipePhoto,
    ),
  },
  {
    name: SCREENS.CROP_IMAGE,
    component: lazyScreen(async () => (await import('@/social/photos/crop/CropImage')).CropImage),
    // Disable the gesture for going back: dragging moves the photo on this screen.
    options: { gestureEnabled: false },
  },
]);
