import { expect, test } from 'vitest';
import { authActionCreators } from '@/state/auth/actions';
import { startTestStore } from '@/testing/testStore';
import { profileActionCreators as actions } from './actions';

test('the chosen photo is kept until it is cleared', () => {
  const { dispatch, getState } = startTestStore();
  const photo = { type: 'upload', uri: 'file:///me.jpg' } as const;
  dispatch(actions.setUnsavedProfileImage(photo));
  dispatch(actions.incrementIgnoreAddProfileBioCounter());
  dispatch(actions.uploadProfilePhoto());
  dispatch(actions.uploadProfilePhotoSuccess('https://example.com/me.jpg'));
  expect(getState().Profile).toEqual({
    ignoreAddProfileBioCounter: 1,
    unsavedProfileImage: photo,
    uploadProfilePhotoState: { loading: false, data: 'https://example.com/me.jpg', error: null },
  });
  dispatch(actions.setUnsavedProfileImage());
  expect(getState().Profile.unsavedProfileImage).toBeUndefined();
});

test.each([authActionCreators.signOutUserSuccess, authActionCreators.deleteUserSuccess])(
  'the profile state is cleared after %s',
  (leave) => {
    const { dispatch, getState } = startTestStore();
    dispatch(actions.setUnsavedProfileImage({ type: 'upload', uri: 'file:///me.jpg' }));
    dispatch(actions.incrementIgnoreAddProfileBioCounter());
    dispatch(leave());
    expect(getState().Profile).toEqual({ ignoreAddProfileBioCounter: 0 });
  },
);

test('the action types don’t change', () => {
  expect(Object.values(actions).map(({ type }) => type)).toEqual([
    'PROFILE_INCREMENT_IGNORE_BIO_COUNTER',
    'PROFILE_SET_UNSAVED_PROFILE_IMAGE',
    'PROFILE_UPLOAD_PROFILE_PHOTO',
    'PROFILE_UPLOAD_PROFILE_PHOTO_SUCCESS',
    'PROFILE_UPLOAD_PROFILE_PHOTO_FAILED',
  ]);
});
