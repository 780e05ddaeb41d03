import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, promiseReducer } from '@/state/access/promiseState';
import { authActionCreators as actions } from './actions';
import type { AuthSliceState, AuthUser, OwedShop } from './types';

const NOBODY: AuthUser = {};
const initialState: AuthSliceState = { user: NOBODY };

/** The answers of these requests tell the person's name and address. */
const tellingRequests = ['signInState', 'createUserWithEmailAndPasswordState'] as const;

/** The next account on the phone finds nothing of the last one, but may be signing in already. */
function forgetAnswers(state: AuthSliceState): AuthSliceState {
  const next = { ...state };
  for (const name of tellingRequests) {
    const request = state[name];
    if (request) next[name] = { ...request, data: null };
  }
  return next;
}

/** Another shop than before was taken from this phone, or chosen on another one since. */
function compareShop({ owedShop, settings }: AuthUser): OwedShop | undefined {
  if (!owedShop || !settings) return owedShop;
  const known = settings[0]?.shopping?.preferred_platform_id ?? '';
  const { platform_id, instead = known } = owedShop;
  return known === instead && known !== platform_id ? { platform_id, instead } : undefined;
}

export const authReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setUser, (state, { payload }) => {
      Object.assign(state.user, payload);
      if (payload.settings && state.user.owedShop) state.user.owedShop = compareShop(state.user);
    })
    .addCase(actions.clearUser, (state) => ({ ...state, user: NOBODY }))
    .addCase(actions.signOutUserSuccess, (state, action) =>
      promiseReducer(forgetAnswers(state), action, 'signOutState', 'success'),
    )
    .addCase(actions.deleteUserSuccess, (state, action) =>
      promiseReducer(forgetAnswers(state), action, 'deleteUserState', 'success'),
    )
    .addCase(actions.updateUser, (state, action) =>
      // That an address was verified the app tells by itself.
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
      // What the service remembers is read before the change is written.
      if (platform_id && user.user_id) user.owedShop = { platform_id };
    })
    .addMatcher(actions.updateUserSettingsFailed.match, ({ user }) => {
      if (user.owedShop) user.owedShop = compareShop(user);
    });
});
