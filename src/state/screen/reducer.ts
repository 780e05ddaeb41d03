import { createReducer } from '@reduxjs/toolkit';
import { screenActionCreators as actions } from './actions';

export interface ScreenSliceState {
  /** The route that shows now; empty until the first one does. */
  screenLocation: string;
  /** What `screenLocation` was before it was last set, which may be the same route. */
  lastLocation: string;
}

const initialState: ScreenSliceState = { screenLocation: '', lastLocation: '' };

export const screenReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setScreenLocation, (state, { payload }) => ({
    screenLocation: payload,
    lastLocation: state.screenLocation,
  }));
});
