/*
 * Tests the screens for creating and editing a profile and for choosing its picture, by running
 * the app in a browser. `open` empties the client's cache, starts a new in-memory service and
 * renders the app before it navigates to a screen. The tests then act through visible controls or
 * dispatched actions, and check the texts, the current screen and the profiles that reached the
 * service. The GraphQL client is shared by the tests, so its cache and link must be set up anew
 * for each one.
 */
import { ApolloLink } from '@apollo/client';
import { NEVER, type Observable, throwError } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { graphqlClient } from '@/cloud/graphql/client';
import type { ProfileInput } from '@/cloud/graphql/documents/profileTypes';
import { goBack, navigate, resetRoot } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { cameraSaga } from '@/social/photos/cameraSaga';
import { authActionCreators } from '@/state/auth/actions';
import { profileActionCreators as actions } from '@/state/profile/actions';
import { simulatePhoneEnvironment } from '@/testing/phoneEnvironment';
import { pickPhoto } from '@/testing/photoLibrary';
import { renderApp } from '@/testing/renderApp';
import { nextFrame } from '@/testing/waitUntil';
import { defaultImages, startProfileService } from './testing';

// Load the screens first, so that loading doesn't count towards the timeouts of the tests.
await Promise.all([import('@/app/navigation/onboarding/OnboardingModalStack'), import('./SetupProfile')]);

// The back camera shows the first default picture, the same image that `photo` refers to.
simulatePhoneEnvironment({ camera: { back: defaultImages[0]?.path } });

const photo = { type: 'upload', uri: defaultImages[0]?.path ?? '' } as const;
/**
 * Address that a finished upload reports. Within this module, the name hides the global `URL`.
 */
const URL = 'https://media/profiles/images/me.jpg?version=2';

interface Start {
  /**
   * Profile that the service holds at the start. Without it, the service answers with an empty
   * list of profiles, as for a new user.
   */
  profile?: ProfileInput;
  params?: Record<string, unknown>;
  /** A photo that was uploaded and saved earlier. */
  uploaded?: string;
  /** Response of the service to all requests. */
  answer?: Observable<never>;
}

/**
 * Starts the app on a given screen. The result combines what `renderApp` returns with the lists of
 * the service, so that a test can add refusals and read saved profiles while the app runs.
 */
async function open(name: ScreenName, { profile, params, uploaded, answer }: Start = {}) {
  // Otherwise a profile cached by an earlier test could be shown instead of the one that this test
  // asks for.
  await graphqlClient.clearStore();
  const service = startProfileService(profile);
  // This must follow `startProfileService`, which sets a link of its own and would replace this
  // one.
  if (answer) graphqlClient.setLink(new ApolloLink(() => answer));
  const uploadProfilePhotoState = uploaded ? { loading: false, data: uploaded, error: null } : undefined;
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    families: [cameraSaga],
    state: {
      Auth: { user: { user_id: 'U1' } },
      Profile: { uploadProfilePhotoState },
    },
  });
  navigate(name, params);
  // Reads the state at the time of the call, so `expect.poll` can call it until the value is the
  // expected one.
  const getPending = () => app.getState().Profile.unsavedProfileImage;
  // Counts the actions that ask for an upload, whether or not the upload ends.
  const countUploads = () => app.actions.filter(actions.uploadProfilePhoto.match).length;
  return { ...app, ...service, getPending, countUploads };
}

const openSignUp = () =>
  open('OnboardingModal', { params: { screen: 'SetupProfile', params: { origin: 'signup' } } });

/**
 * The exact match is needed because "Save" is also a part of "Don't Save".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const username = page.getByRole('textbox', { name: 'User Name' });
const see = (text: string) => expect.element(page.getByText(text)).toBeVisible();
/**
 * This passes at once if the text hasn't appeared yet, so call it after a step that shows that the
 * screen has reacted.
 */
const notSee = (text: string) => expect.element(page.getByText(text)).not.toBeInTheDocument();

test('a name is checked when the user leaves the field, and by the service when it is saved', async () => {
  const app = await openSignUp();
  await username.fill('Zoé');
  await see('User names can’t have accents. Please use the letters A to Z.');
  await username.fill('a!');
  await see('User names may contain letters, numbers, spaces and the following special characters .-_');
  await userEvent.tab();
  await see(
    'User names must contain 3-22 characters. You may use letters, numbers, spaces and the special characters .-_',
  );
  await expect.element(button('Save')).toBeDisabled();

  await username.fill('  Ann');
  // The service refuses the next save with this message. `useProfileSave` finds `username_UNIQUE`
  // in it and shows the error at the name instead of the general one.
  app.refusals.push("Duplicate entry 'Ann' for key 'username_UNIQUE'");
  await button('Save').click();
  await see('This name is already taken.');
  await username.fill('Ann Doe');
  await notSee('This name is already taken.');
  await button('Save').click();
  // The refused attempt is in the list too, because the service records a profile before it
  // refuses it. The spaces before "Ann" were trimmed.
  await expect.poll(() => app.saved.map((profile) => profile.username)).toEqual(['Ann', 'Ann Doe']);
  // The user chose no picture, so the profile gets the one from `getRandom`, which is teal in the
  // fake service.
  expect(app.saved[1]).toEqual({
    username: 'Ann Doe',
    bio: '',
    profile_default_image_id: 'teal',
    use_default_picture: true,
  });
  // Wait for the next screen, on which the user chooses an appliance.
  await expect.poll(app.getRootScreens).not.toEqual(['Main']);
  // A picture that is saved must no longer count as an unsaved change.
  expect(app.getPending()).toBeUndefined();
});

test('an own photo is uploaded once and then saved, even if saving must be repeated', async () => {
  const app = await openSignUp();
  // Wait for the suggested picture first. If it arrived later, it could replace the photo that is
  // set next.
  await expect.poll(app.getPending).toMatchObject({ id: 'teal' });
  app.dispatch(actions.setUnsavedProfileImage(photo));
  await username.fill('Ann');
  await button('Save').click();
  expect(app.countUploads()).toBe(1);
  // The texts wait for the address of the photo, so nothing is saved while the upload runs.
  expect(app.saved).toEqual([]);

  app.refusals.push('Out of order');
  // Clear the pending photo before the upload succeeds. The second press then takes the last
  // branch of `save`, which sends the address that is already known. With a pending photo it would
  // start another upload.
  app.dispatch(actions.setUnsavedProfileImage());
  app.dispatch(actions.uploadProfilePhotoSuccess(URL));
  await see('Something went wrong. Please try again.');
  await button('Save').click();
  const profile = { username: 'Ann', bio: '', picture: URL, use_default_picture: false };
  // The first entry is the refused save that followed the upload, the second is the repeated one.
  // Both contain the same address.
  await expect.poll(() => app.saved).toEqual([profile, profile]);
  expect(app.countUploads()).toBe(1);
});

test.each([
  ['continues to the comments', undefined],
  ['continues even if an earlier attempt succeeded without a response', { username: 'Ann' }],
])('a user who creates a profile in order to comment %s', async (_, profile) => {
  const params = { origin: 'comment', recipeId: 'R1', onCompletedGoBack: true };
  const app = await open('SetupProfile', { params, profile });
  // The service already has the profile and yet refuses to add it, which is what a user meets when
  // the response to the first attempt was lost.
  if (profile) app.refusals.push('This account already has a profile');
  await see('CREATE USERNAME');
  await username.fill('Ann');
  await button('Save').click();
  await expect.poll(app.getScreen).toBe('Main');
});

const ann = { username: 'Ann', profile_default_image_id: 'gold', use_default_picture: true };

test('leaving a changed profile asks whether to save it', async () => {
  const app = await open('EditProfile', { profile: ann, uploaded: URL });
  await expect.element(username).toHaveValue('Ann');
  await page.getByRole('textbox', { name: 'Bio' }).fill('Bakes');
  await username.fill('Ann Doe');
  goBack();
  await see('SAVE CHANGES');
  // The button of the dialog comes after that of the page in the document, so `last` finds the one
  // in the dialog.
  await button('Save').last().click();
  // The photo that was uploaded earlier isn't saved again, because the user has replaced it since.
  await expect.poll(() => app.saved).toEqual([{ username: 'Ann Doe', bio: 'Bakes' }]);
  await expect.poll(app.getScreen).not.toBe('EditProfile');
});

test('a photo that another page uploads doesn’t save unfinished changes', async () => {
  const app = await open('EditProfile', { profile: ann });
  await username.fill('Ann Doe');
  // These actions are dispatched directly and not through the form's `upload.send`, so the form
  // must not take the upload for its own.
  app.dispatch(actions.uploadProfilePhoto());
  app.dispatch(actions.uploadProfilePhotoSuccess(URL));
  // The button would stay disabled if the form waited for the foreign upload.
  await expect.element(button('Save')).toBeEnabled();
  // Give an unwanted save the time to happen. The list is empty at first, so an immediate check
  // would prove nothing.
  await nextFrame();
  expect(app.saved).toEqual([]);
});

test('a user who doesn’t save a changed profile gets to the screen that they wanted to open', async () => {
  const app = await open('EditProfile', { profile: ann });
  await username.fill('Ann Doe');
  // This replaces all screens instead of going back one. The question must hold up this kind of
  // navigation too, and then carry it out.
  resetRoot({ index: 0, routes: [{ name: 'Help' }] });
  await button("Don't Save").click();
  await expect.poll(app.getRootScreens).toEqual(['Help']);
  expect(app.saved).toEqual([]);
});

test('a changed profile doesn’t keep a signed-out user from leaving', async () => {
  const app = await open('EditProfile', { profile: ann });
  await username.fill('Ann Doe');
  app.dispatch(authActionCreators.signOutUserSuccess());
  // Reset the screens, as signing out does before the app renders again.
  resetRoot({ index: 0, routes: [{ name: 'SignIn' }] });
  await expect.poll(app.getRootScreens).toEqual(['SignIn']);
  await notSee('SAVE CHANGES');
});

test('the question whether to save closes when saving ends', async () => {
  const app = await open('ProfilePage', { profile: ann });
  navigate('EditProfile');
  await username.fill('Ann Doe');
  // Going back again while the question is open must not open a second dialog.
  for (const _press of [1, 2]) goBack();
  await see('SAVE CHANGES');
  expect(page.getByText('SAVE CHANGES').elements()).toHaveLength(1);
  // Press the button of the page, which is below the dialog.
  (button('Save').first().element() as HTMLElement).click();
  // The stored profile has no biography, which the form sends as an empty text.
  await expect.poll(() => app.saved).toEqual([{ username: 'Ann Doe', bio: '' }]);
  await notSee('SAVE CHANGES');
});

test('a profile that hasn’t loaded yet can’t be overwritten', async () => {
  // `NEVER` neither answers nor fails, so the profile keeps loading during the whole test.
  const app = await open('EditProfile', { profile: ann, answer: NEVER });
  await username.fill('Ann Doe');
  await expect.element(button('Save')).toBeDisabled();
  goBack();
  await button('Save').last().click();
  expect(app.saved).toEqual([]);
});

test('a profile that can’t be loaded shows no empty fields, and can be loaded again', async () => {
  const answer = throwError(() => new TypeError('Failed to fetch'));
  await open('EditProfile', { profile: ann, answer });
  await expect.element(button('Try Again')).toBeVisible();
  await expect.element(username).not.toBeInTheDocument();
  // Starting the service again replaces the failing link, so the next attempt gets the profile.
  startProfileService(ann);
  await button('Try Again').click();
  await expect.element(username).toHaveValue('Ann');
});

test('an unchanged profile closes without a question', async () => {
  const app = await open('EditProfile', { profile: ann });
  await expect.element(username).toHaveValue('Ann');
  await button('Cancel').click();
  await expect.poll(app.getScreen).not.toBe('EditProfile');
  await notSee('SAVE CHANGES');
});

test('pictures that couldn’t be loaded can be loaded again', async () => {
  const { link } = graphqlClient;
  // Puts back the link from before this test, even if an expectation fails halfway.
  onTestFinished(() => graphqlClient.setLink(link));
  await open('EditProfile', { profile: ann });
  const service = graphqlClient.link;
  const failingLink = new ApolloLink(() => throwError(() => new Error('Out of order')));
  // Only the request for the list of pictures fails. Other requests still reach the service, so
  // the rest of the screen works.
  graphqlClient.setLink(
    ApolloLink.split(
      ({ operationName }) => operationName === 'GetProfileDefaultImages',
      failingLink,
      service,
    ),
  );
  navigate('UpdateProfilePicture');
  await expect.element(button('Try Again')).toBeVisible();
  graphqlClient.setLink(service);
  await button('Try Again').click();
  // The current picture, gold, has its own cell. Of the 11 others, the first 8 are shown, which
  // makes 9.
  await expect.poll(() => page.getByRole('radio').elements().length).toBe(9);
  await notSee('Try Again');
});

test('a picture can be chosen from a few, from all, or cropped from a photo', async () => {
  const app = await open('UpdateProfilePicture', { profile: ann });
  const pictures = page.getByRole('radio');
  // The current picture and eight others.
  await expect.poll(() => pictures.elements().length).toBe(9);
  await expect.element(page.getByRole('radio', { name: 'Current picture' })).toBeChecked();
  await button('See all').click();
  // The cell of the current picture and the 11 others.
  await expect.poll(() => pictures.elements().length).toBe(12);
  await notSee('See all');

  // Prepare the photo before the button that opens the library is pressed.
  pickPhoto(photo.uri);
  await button('Camera').click();
  await button('Photo library').click();
  // Leaving the cropping screen must not keep the user from going on with the camera.
  await button('Cancel').click();
  await button('Camera').click();
  await expect.poll(() => document.querySelector('canvas')?.width).toBe(1200);
  await button('Take a photo').click();
  await button('Choose').click();
  await expect.poll(app.getScreen).toBe('UpdateProfilePicture');
  const { imageSource, isImageSourceCropped } = app.getState().Camera;
  expect(isImageSourceCropped).toBe(true);
  // Decode the file to measure it, because the state holds only its address.
  const cut = new Image();
  cut.src = imageSource?.uri ?? '';
  await cut.decode();
  expect([cut.naturalWidth, cut.naturalHeight]).toEqual([300, 300]);

  // The cell of the current picture shows the photo, so the previous picture is now among the others.
  await expect.poll(() => pictures.elements().length).toBe(13);
  // Until this press, the photo is only a choice on this screen. The press makes it the pending
  // picture of the profile.
  await button('Select').click();
  await expect.poll(app.getPending).toEqual({ type: 'upload', uri: imageSource?.uri });
  // The photo is also removed from the camera's state, so it isn't left there for the next screen
  // that uses the camera.
  await expect.poll(() => app.getState().Camera.imageSource).toBeUndefined();
});
