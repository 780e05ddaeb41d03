import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { authActionCreators } from '@/state/auth/actions';
import { profileActionCreators as actions, type ProfileImage } from './actions';

export interface ProfileSliceState {
  /** How often the prompt to add a few words about oneself was dismissed. */
  ignoreAddProfileBioCounter: number;
  /** Waits for its upload. */
  unsavedProfileImage?: ProfileImage;
  /** `data` is the uploaded photo's address. */
  uploadProfilePhotoState?: PromiseState<string>;
}

const initialState: ProfileSliceState = { ignoreAddProfileBioCounter: 0 };

/** The next person to sign in must not find it. */
function forgetImage(state: ProfileSliceState): void {
  state.unsavedProfileImage = undefined;
}

export const profileReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.incrementIgnoreAddProfileBioCounter, (state) => {
      state.ignoreAddProfileBioCounter += 1;
    })
    .addCase(actions.setUnsavedProfileImage, (state, { payload }) => {
      state.unsavedProfileImage = payload;
    })
    .addCase(authActionCreators.signOutUserSuccess, forgetImage)
    .addCase(authActionCreators.deleteUserSuccess, forgetImage);
  addRequestCases(builder, 'uploadProfilePhotoState', {
    loading: actions.uploadProfilePhoto,
    success: actions.uploadProfilePhotoSuccess,
    failed: actions.uploadProfilePhotoFailed,
  });
});
