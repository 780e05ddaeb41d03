import { createReducer } from '@reduxjs/toolkit';
import { userClientActionCreators as actions } from './actions';

export interface UserClientSliceState {
  /** Id of this app installation in the users service. Empty until it is registered, and after signing out. */
  clientId: string;
}

const initialState: UserClientSliceState = { clientId: '' };

export const userClientReducer = createReducer(initialState, (builder) => {
  builder.addCase(actions.setClientId, (state, { payload }) => {
    state.clientId = payload;
  });
});
