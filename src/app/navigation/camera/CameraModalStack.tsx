import { lazyScreen } from '@/app/navigation/lazyScreen';
import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import type { ModalRoute } from '@/app/navigation/modalRoutes';
import { SCREENS } from '@/navigation/screens';

const routes: readonly ModalRoute[] = [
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
    // A drag moves the photo.
    options: { gestureEnabled: false },
  },
];

/** The stack that opens over the app to take and cut photos. */
export const CameraModalStack = (props: ModalStackProps) => <ModalStack {...props} routes={routes} />;
