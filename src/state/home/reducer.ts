import { createReducer } from '@reduxjs/toolkit';
import { homeActionCreators as actions } from './actions';

export interface HomeSliceState {
  isStoriesMuted: boolean;
}

const initialState: HomeSliceState = { isStoriesMuted: false };

export const homeReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.toggleIsStoriesMuted, (state) => {
    state.isStoriesMuted = !state.isStoriesMuted;
  });
});
