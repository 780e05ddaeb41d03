import { createReducer } from '@reduxjs/toolkit';
import { scaleActionCreators as actions } from './actions';

export interface ScaleSliceState {
  /** Grams, as the cooker's scale last reported. */
  weight: number;
}

const initialState: ScaleSliceState = { weight: 0 };

export const scaleReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.updateWeight, (state, { payload }) => {
    state.weight = payload;
  });
});
