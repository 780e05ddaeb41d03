import { createReducer } from '@reduxjs/toolkit';
import { screenActionCreators as actions } from './actions';

export interface ScreenSliceState {
  /** The current route. Empty until the first one is shown. */
  screenLocation: string;
  /** The previous value of `screenLocation`, which may be the same route. */
  lastLocation: string;
}

const initialState: ScreenSliceState = { screenLocation: '', lastLocation: '' };

export const screenReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setScreenLocation, (state, { payload }) => ({
    screenLocation: payload,
    lastLocation: state.screenLocation,
  }));
});
