import { createReducer } from '@reduxjs/toolkit';
import { videoActionCreators as actions } from './actions';

export interface VideoSliceState {
  /** A video fills the screen; the others pause meanwhile. */
  inModal: boolean;
}

const initialState: VideoSliceState = { inModal: false };

export const videoReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setInModal, (state, { payload }) => {
    state.inModal = payload.inModal;
  });
});
