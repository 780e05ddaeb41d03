/*
 * Tests photo uploads through the sagas, from the dispatched action to the resulting state. The
 * first two tests use the cloud that `start` provides, and cover the whole way from the chosen
 * photo to its public address. Where the profile saga runs alone, the camera saga's part is played
 * by the test or never reached. The last test runs only the camera saga, with requests that never
 * end. A profile photo must be set as the unsaved image before its upload is dispatched, because
 * the saga reads it from the state.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { config } from '@/base/config';
import { authActionCreators as auth } from '@/state/auth/actions';
import { cameraActionCreators as camera } from '@/state/camera/actions';
import { profileActionCreators as profile } from '@/state/profile/actions';
import { mockPhotoDrawing } from '@/testing/mockPhotoDrawing';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { cameraSaga } from './cameraSaga';
import { profilePhotoSaga } from './profilePhotoSaga';

mockPhotoDrawing();

const photo = 'data:image/jpeg;base64,AQID';
const mine = { type: 'upload', uri: photo } as const;

async function start() {
  const { cloud, user, issueToken } = await startSignedInCloud();
  // Makes the addresses of stored photos lead to the test cloud, from which the first test
  // downloads one.
  config.MEDIA_ENDPOINT = `${cloud.url}/media`;
  const token = issueToken();
  const app = startTestStore({
    families: [cameraSaga, profilePhotoSaga],
    state: { Auth: { user: { ...user, token, expires_at: Date.now() + 3_600_000 } } },
  });
  return { ...app, cloud, getUpload: () => app.getState().Profile.uploadProfilePhotoState };
}

test('a profile photo is stored, and its replacement gets the same file name', async () => {
  const app = await start();
  app.dispatch(profile.setUnsavedProfileImage(mine));
  app.dispatch(profile.uploadProfilePhoto());
  await vi.waitFor(() => expect(app.getUpload()?.data).toBeTruthy());
  // The saga removes the unsaved image itself after a successful upload. The same action cancels a
  // running upload, but by then the race that listens for it is over.
  expect(app.getState().Profile.unsavedProfileImage).toBeUndefined();
  const first = new URL(app.getUpload()?.data ?? '');
  expect(first.href).toMatch(/\/media\/profiles\/images\/[\w-]{36}\.jpg\?version=/);
  expect([...new Uint8Array(await (await fetch(first)).arrayBuffer())]).toEqual([1, 2, 3]);

  app.dispatch(profile.setUnsavedProfileImage(mine));
  app.dispatch(profile.uploadProfilePhoto({ existingPicture: first.href }));
  // If the result of the first upload were still in the state, this wait would end at once and the
  // comparison of the versions below would fail.
  await vi.waitFor(() => expect(app.getUpload()?.data).toBeTruthy());
  const second = new URL(app.getUpload()?.data ?? '');
  // The path is equal because the file name is taken from `existingPicture`. Only the version in
  // the query tells the two photos apart.
  expect(second.pathname).toBe(first.pathname);
  expect(second.search).not.toBe(first.search);
});

test('if the storage refuses a photo, the profile doesn’t use it, and it can be sent again', async () => {
  const app = await start();
  app.dispatch(profile.setUnsavedProfileImage(mine));
  // Refuses a single request, so the second attempt below succeeds. The refusal arrives as a
  // normal answer whose `ok` is false, which `uploadSinglePhoto` turns into an error.
  app.cloud.switches.add({ path: '/photo-storage', status: 403, times: 1 });
  app.dispatch(profile.uploadProfilePhoto());
  await vi.waitFor(() => expect(app.getUpload()?.error).toBeTruthy());
  // The photo stays in the state after a failure, so the next upload can be dispatched without
  // choosing it again.
  expect(app.getState().Profile.unsavedProfileImage).toEqual(mine);

  app.dispatch(profile.uploadProfilePhoto());
  await vi.waitFor(() => expect(app.getUpload()?.data).toBeTruthy());
});

test('when the upload of another photo ends, the upload of the profile photo continues', () => {
  const { dispatch, getState } = startTestStore({ families: [profilePhotoSaga] });
  const getUpload = () => getState().Profile.uploadProfilePhotoState;
  dispatch(profile.setUnsavedProfileImage(mine));
  dispatch(profile.uploadProfilePhoto({ existingPicture: 'https://media/me.jpg' }));
  // Uploads are told apart by their id, which is the local address for a profile photo. This one
  // belongs to another photo and must not end the wait.
  dispatch(camera.uploadPhotosSuccess({ id: 'soup', url: 'https://media/soup.jpg' }));
  expect(getUpload()).toMatchObject({ loading: true });
  dispatch(camera.uploadPhotosSuccess({ id: photo, url: 'https://media/me.jpg' }));
  expect(getUpload()).toMatchObject({ loading: false, data: 'https://media/me.jpg' });
});

test.each([profile.setUnsavedProfileImage(), auth.signOutUserSuccess()])(
  'an upload of a profile photo is cancelled by %s',
  (abandonment) => {
    const { dispatch, getState } = startTestStore({ families: [profilePhotoSaga] });
    dispatch(profile.setUnsavedProfileImage(mine));
    dispatch(profile.uploadProfilePhoto());
    dispatch(abandonment);
    // A success that arrives late must have no effect, because the saga has stopped waiting for
    // it.
    dispatch(camera.uploadPhotosSuccess({ id: photo, url: 'https://media/me.jpg' }));
    expect(getState().Profile.uploadProfilePhotoState).toBeUndefined();
  },
);

test('the service’s own pictures are never uploaded', () => {
  const { dispatch, getState } = startTestStore({ families: [profilePhotoSaga] });
  dispatch(profile.setUnsavedProfileImage({ type: 'default', id: 'egg', uri: 'https://media/egg.png' }));
  dispatch(profile.uploadProfilePhoto());
  // No wait is needed: the saga rejects any type other than 'upload' before it starts a request,
  // so the error is there when dispatch returns.
  expect(getState().Profile.uploadProfilePhotoState?.error?.translationKey).toBe(
    'errors:profile.defaultProfileImage',
  );
});

test('an upload ends after a minute or when it is cancelled, and the others continue', async () => {
  vi.useFakeTimers();
  // Requests never settle, so an upload can only end by its time limit or by being cancelled.
  vi.stubGlobal('fetch', () => new Promise(() => undefined));
  onTestFinished(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });
  const { dispatch, getState } = startTestStore({ families: [cameraSaga] });
  const data = {
    mediaType: 'image',
    category: 'comments',
    commentId: 'C1',
    localMediaPath: photo,
    uploadMediaPath: 'soup.jpg',
  } as const;
  dispatch(camera.uploadPhotos(['soup', 'salad'].map((id) => ({ id, data }))));
  dispatch(camera.cancelUploadPhoto({ id: 'soup' }));
  const getMessages = () =>
    Object.values(getState().Camera.uploadPhotoState ?? {}).map(({ error }) => error?.message);
  // Cancelling takes effect at once and only for 'soup'. The entry of 'salad' has no error yet.
  expect(getMessages()).toEqual(['CANCELED', undefined]);
  // Advances the fake clock by 60,000 ms, the full minute. 'salad' then times out, while 'soup'
  // keeps its earlier error.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(getMessages()).toEqual(['CANCELED', 'TIMEOUT']);
});
