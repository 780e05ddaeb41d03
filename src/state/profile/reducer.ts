import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { profileActionCreators as actions, type ProfileImage } from './actions';

export interface ProfileSliceState {
  /** How often the prompt to add a few words about oneself was dismissed. */
  ignoreAddProfileBioCounter: number;
  /** Waits for its upload. */
  unsavedProfileImage?: ProfileImage;
  /** Of the photo that was chosen last. `data` is the uploaded photo's address. */
  uploadProfilePhotoState?: PromiseState<string>;
}

const initialState: ProfileSliceState = { ignoreAddProfileBioCounter: 0 };

export const profileReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.incrementIgnoreAddProfileBioCounter, (state) => {
      state.ignoreAddProfileBioCounter += 1;
    })
    .addCase(actions.setUnsavedProfileImage, (state, { payload }) => {
      state.unsavedProfileImage = payload;
      // Another choice takes the place of an uploaded photo.
      state.uploadProfilePhotoState = undefined;
    });
  addRequestCases(builder, 'uploadProfilePhotoState', {
    loading: actions.uploadProfilePhoto,
    success: actions.uploadProfilePhotoSuccess,
    failed: actions.uploadProfilePhotoFailed,
  });
});
