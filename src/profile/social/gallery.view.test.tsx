import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { wait } from '@/base/wait';
import { graphqlClient } from '@/cloud/graphql/client';
import { navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { localeService } from '@/platform/locale';
import { renderApp } from '@/testing/renderApp';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { defaultImages, startProfileService } from './testing';

const GALLERY = '../../../.cache/gallery';
const doNothing = () => undefined;

// The screens have French texts, the longest ones, but are not shown in French yet.
vi.mock('@/app/navigation/availability', () => ({ hasRecipes: () => true, isBritish: () => false }));

beforeEach(async () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  await page.viewport(360, 640);
});

const signUp = { screen: 'SetupProfile', params: { origin: 'signup' } };
const photo = { uri: defaultImages[0]?.path, size: 300 };
const screens: [name: string, route: ScreenName, params?: Record<string, unknown>][] = [
  ['signup', 'OnboardingModal', signUp],
  ['comment', 'SetupProfile', { origin: 'comment' }],
  ['setup', 'SetupProfile', {}],
  ['edit', 'EditProfile', {}],
  ['picture', 'UpdateProfilePicture', {}],
  ['crop', 'CameraModal', { screen: 'CropImage', params: photo }],
];
const cases = screens.flatMap(([name, route, params]) =>
  (['dark', 'light'] as const).flatMap((theme) =>
    [1, 2].map((size) => ({ name, route, params, theme, size })),
  ),
);

/** Look at the pictures after you changed a view. */
test.each(cases)('no text is cut off: $name, $theme, text size $size', async (shown) => {
  const { name, route, params, theme, size } = shown;
  provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
  setTextSize(size);
  await graphqlClient.clearStore();
  startProfileService({ username: 'a!', profile_default_image_id: 'gold', use_default_picture: true });
  await renderApp({ routes: [{ name: 'Main' }], state: { Auth: { user: { user_id: 'U1' } } } });
  navigate(route, params);
  await expect.poll(() => document.querySelectorAll('[dir="auto"]').length).toBeGreaterThan(1);
  await wait(600);
  enlargeTexts(size);
  await page.screenshot({ path: `${GALLERY}/profile-${name}-${theme}-${size}.png` });
  expect(findCutTexts().filter(Boolean)).toEqual([]);
});
