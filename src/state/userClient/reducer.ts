import { createReducer } from '@reduxjs/toolkit';
import { userClientActionCreators as actions } from './actions';

export interface UserClientSliceState {
  /** This installation's id at the users service; empty until it is registered and after signing out. */
  clientId: string;
}

const initialState: UserClientSliceState = { clientId: '' };

export const userClientReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setClientId, (state, { payload }) => {
    state.clientId = payload;
  });
});
