import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import { navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { showFrenchOnAllScreens, testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import { createRecipes, defaultImages, startProfileService } from './testing';

showFrenchOnAllScreens();

beforeEach(() => page.viewport(360, 640));

const show = (route: ScreenName, params?: Record<string, unknown>) => async () => {
  await graphqlClient.clearStore();
  startProfileService(
    {
      ...{ username: 'a!', profile_default_image_id: 'gold', use_default_picture: true },
      recipes: createRecipes(1),
    },
    {
      username: 'Somebody with a long name',
      bio: 'Bread first.',
      is_activity_public: params?.userId !== 'private',
    },
  );
  await renderApp({ routes: [{ name: 'Main' }], state: { Auth: { user: { user_id: 'U1' } } } });
  navigate(route, params);
  await expect.poll(() => document.querySelectorAll('[dir="auto"]').length).toBeGreaterThan(1);
};

testGallery({
  name: 'profile',
  minTexts: 2,
  views: {
    signup: show('OnboardingModal', { screen: 'SetupProfile', params: { origin: 'signup' } }),
    comment: show('SetupProfile', { origin: 'comment' }),
    setup: show('SetupProfile', {}),
    edit: show('EditProfile', {}),
    profile: show('ProfilePage', {}),
    otherProfile: show('ProfilePage', { userId: 'other' }),
    privateProfile: show('ProfilePage', { userId: 'private' }),
    activities: show('ViewAllActivities', {}),
    picture: show('UpdateProfilePicture', {}),
    crop: show('CameraModal', {
      screen: 'CropImage',
      params: { uri: defaultImages[0]?.path, size: 300 },
    }),
  },
});
