import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { profileActionCreators as actions, type ProfileImage } from './actions';

export interface ProfileSliceState {
  /** How often the user has dismissed the prompt to write a short bio. */
  ignoreAddProfileBioCounter: number;
  unsavedProfileImage?: ProfileImage;
  /** State of the upload of the photo that was chosen last. `data` is the photo's public address. */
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
      // Discard the state of the previous photo's upload.
      state.uploadProfilePhotoState = undefined;
    });
  addRequestCases(builder, 'uploadProfilePhotoState', {
    loading: actions.uploadProfilePhoto,
    success: actions.uploadProfilePhotoSuccess,
    failed: actions.uploadProfilePhotoFailed,
  });
});
