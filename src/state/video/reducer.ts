import { createReducer } from '@reduxjs/toolkit';
import { videoActionCreators as actions } from './actions';

export interface VideoSliceState {
  /** Whether a video is shown full-screen. The other videos pause meanwhile. */
  inModal: boolean;
}

const initialState: VideoSliceState = { inModal: false };

export const videoReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setInModal, (state, { payload }) => {
    state.inModal = payload.inModal;
  });
});
