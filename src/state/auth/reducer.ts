import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, promiseReducer } from '@/state/access/promiseState';
import { authActionCreators as actions } from './actions';
import type { AuthSliceState, AuthUser, PendingShop } from './types';

const NOBODY: AuthUser = {};
const initialState: AuthSliceState = { user: NOBODY };

/** Requests whose responses contain the user's name and email address. */
const requestsWithUserData = ['signInState', 'createUserWithEmailAndPasswordState'] as const;

/**
 * Removes the last user's data from these requests. Their other state is kept, because the next user may already be
 * signing in.
 */
function clearUserData(state: AuthSliceState): AuthSliceState {
  const next = { ...state };
  for (const name of requestsWithUserData) {
    const request = state[name];
    if (request) next[name] = { ...request, data: null };
  }
  return next;
}

/**
 * Returns the shop that was chosen on this phone and still has to be sent to the service. Undefined once the service
 * has stored the shop, or if the user has chosen another shop on another phone since.
 */
function getPendingShop({ owedShop, settings }: AuthUser): PendingShop | undefined {
  if (!owedShop || !settings) return owedShop;
  const known = settings[0]?.shopping?.preferred_platform_id ?? '';
  const { platform_id, instead = known } = owedShop;
  return known === instead && known !== platform_id ? { platform_id, instead } : undefined;
}

export const authReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setUser, (state, { payload }) => {
      Object.assign(state.user, payload);
      if (payload.settings && state.user.owedShop) state.user.owedShop = getPendingShop(state.user);
    })
    .addCase(actions.clearUser, (state) => ({ ...state, user: NOBODY }))
    .addCase(actions.signOutUserSuccess, (state, action) =>
      promiseReducer(clearUserData(state), action, 'signOutState', 'success'),
    )
    .addCase(actions.deleteUserSuccess, (state, action) =>
      promiseReducer(clearUserData(state), action, 'deleteUserState', 'success'),
    )
    .addCase(actions.updateUser, (state, action) =>
      // The app updates `email_verified` automatically, so don't show that update as loading.
      'email_verified' in action.payload
        ? state
        : promiseReducer(state, action, 'updateUserState', 'loading'),
    )
    .addCase(actions.sendEmailVerificationSuccess, (state, action) =>
      promiseReducer(
        { ...state, lastEmailVerifiedTime: Date.now() },
        action,
        'sendEmailVerificationState',
        'success',
      ),
    );
  addRequestCases(builder, 'signInState', {
    loading: actions.signIn,
    success: actions.signInSuccess,
    failed: actions.signInFailed,
  });
  addRequestCases(builder, 'signOutState', {
    loading: actions.signOutUser,
    failed: actions.signOutUserFailed,
  });
  addRequestCases(builder, 'deleteUserState', {
    loading: actions.deleteUser,
    failed: actions.deleteUserFailed,
  });
  addRequestCases(builder, 'createUserWithEmailAndPasswordState', {
    loading: actions.createUserWithEmailAndPassword,
    success: actions.createUserWithEmailAndPasswordSuccess,
    failed: actions.createUserWithEmailAndPasswordFailed,
  });
  addRequestCases(builder, 'sendPasswordResetEmailState', {
    loading: actions.sendPasswordResetEmail,
    success: actions.sendPasswordResetEmailSuccess,
    failed: actions.sendPasswordResetEmailFailed,
  });
  addRequestCases(builder, 'sendEmailVerificationState', {
    loading: actions.sendEmailVerification,
    failed: actions.sendEmailVerificationFailed,
  });
  addRequestCases(builder, 'checkIfEmailVerifiedState', {
    loading: actions.checkIfEmailVerified,
    success: actions.checkIfEmailVerifiedSuccess,
    failed: actions.checkIfEmailVerifiedFailed,
  });
  addRequestCases(builder, 'reauthenticateState', {
    loading: actions.reauthenticate,
    success: actions.reauthenticateSuccess,
    failed: actions.reauthenticateFailed,
  });
  addRequestCases(builder, 'updateUserState', {
    success: actions.updateUserSuccess,
    failed: actions.updateUserFailed,
  });
  addRequestCases(builder, 'updatePasswordState', {
    loading: actions.updatePassword,
    success: actions.updatePasswordSuccess,
    failed: actions.updatePasswordFailed,
  });
  addRequestCases(builder, 'getUserSettingsState', {
    loading: actions.getUserSettings,
    success: actions.getUserSettingsSuccess,
    failed: actions.getUserSettingsFailed,
  });
  addRequestCases(builder, 'updateUserSettingsState', {
    loading: actions.updateUserSettings,
    success: actions.updateUserSettingsSuccess,
    failed: actions.updateUserSettingsFailed,
  });
  builder
    .addMatcher(actions.signOutUser.match, ({ user }, { payload: mustEndRecipes }) => {
      if (user.user_id) user.leaving ??= { mustEndRecipes };
    })
    .addMatcher(actions.updateUserSettings.match, ({ user }, { payload }) => {
      const platform_id = payload.shopping?.preferred_platform_id;
      // Leave out `instead`, the shop that the service has now. It is added when the service's settings are read, which
      // happens before this change is sent.
      if (platform_id && user.user_id) user.owedShop = { platform_id };
    })
    .addMatcher(actions.updateUserSettingsFailed.match, ({ user }) => {
      if (user.owedShop) user.owedShop = getPendingShop(user);
    });
});
