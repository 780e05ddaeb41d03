import { expect, test, vi } from 'vitest';
import { calculatorActionCreators } from '@/state/calculator/actions';
import { historyActionCreators } from '@/state/history/actions';
import { startTestStore } from '@/testing/testStore';
import { authActionCreators as actions } from './actions';
import {
  userNotificationSettingsSelector,
  userShoppingPreferredPlatformIdSelector,
  userShoppingSettingsSelector,
} from './selectors';
import { checkEmptyUser, isAuthenticated } from './user';

test('action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    setUser: 'SET_USER',
    clearUser: 'CLEAR_USER',
    signIn: 'SIGN_IN',
    signInSuccess: 'SIGN_IN_SUCCESS',
    signInFailed: 'SIGN_IN_FAILED',
    signOutUser: 'SIGN_OUT_USER',
    signOutUserSuccess: 'SIGN_OUT_USER_SUCCESS',
    signOutUserFailed: 'SIGN_OUT_USER_FAILED',
    deleteUser: 'DELETE_USER',
    deleteUserSuccess: 'DELETE_USER_SUCCESS',
    deleteUserFailed: 'DELETE_USER_FAILED',
    createUserWithEmailAndPassword: 'CREATE_USER_WITH_EMAIL_AND_PASSWORD',
    createUserWithEmailAndPasswordSuccess: 'CREATE_USER_WITH_EMAIL_AND_PASSWORD_SUCCESS',
    createUserWithEmailAndPasswordFailed: 'CREATE_USER_WITH_EMAIL_AND_PASSWORD_FAILED',
    sendPasswordResetEmail: 'SEND_PASSWORD_RESET_EMAIL',
    sendPasswordResetEmailSuccess: 'SEND_PASSWORD_RESET_EMAIL_SUCCESS',
    sendPasswordResetEmailFailed: 'SEND_PASSWORD_RESET_EMAIL_FAILED',
    sendEmailVerification: 'SEND_EMAIL_VERIFICATION',
    sendEmailVerificationSuccess: 'SEND_EMAIL_VERIFICATION_SUCCESS',
    sendEmailVerificationFailed: 'SEND_EMAIL_VERIFICATION_FAILED',
    forceSendEmailVerification: 'FORCE_SEND_EMAIL_VERIFICATION',
    startEmailVerifiedTimer: 'START_EMAIL_VERIFIED_TIMER',
    stopEmailVerifiedTimer: 'STOP_EMAIL_VERIFIED_TIMER',
    checkIfEmailVerified: 'CHECK_EMAIL_VERIFIED',
    checkIfEmailVerifiedSuccess: 'CHECK_EMAIL_VERIFIED_SUCCESS',
    checkIfEmailVerifiedFailed: 'CHECK_EMAIL_VERIFIED_FAILED',
    reauthenticate: 'RE_AUTHENTICATE',
    reauthenticateSuccess: 'RE_AUTHENTICATE_SUCCESS',
    reauthenticateFailed: 'RE_AUTHENTICATE_FAILED',
    updateUser: 'UPDATE_USER',
    updateUserSuccess: 'UPDATE_USER_SUCCESS',
    updateUserFailed: 'UPDATE_USER_FAILED',
    updatePassword: 'UPDATE_PASSWORD',
    updatePasswordSuccess: 'UPDATE_PASSWORD_SUCCESS',
    updatePasswordFailed: 'UPDATE_PASSWORD_FAILED',
    syncUserDevices: 'SYNC_USER_DEVICES',
    updateUserSettings: 'UPDATE_USER_SETTINGS',
    updateUserSettingsSuccess: 'UPDATE_USER_SETTINGS_SUCCESS',
    updateUserSettingsFailed: 'UPDATE_USER_SETTINGS_FAILED',
    getUserSettings: 'GET_USER_SETTINGS',
    getUserSettingsSuccess: 'GET_USER_SETTINGS_SUCCESS',
    getUserSettingsFailed: 'GET_USER_SETTINGS_FAILED',
  });
});

test('setting a user merges fields; signing out clears them but keeps the requests’ states', () => {
  vi.useFakeTimers({ now: 5000 });
  const { dispatch, getState } = startTestStore();
  dispatch(actions.setUser({ user_id: '7', email: 'ann@example.com' }));
  dispatch(actions.setUser({ cognito_id: 'c', expires_at: null }));
  const { user } = getState().Auth;
  expect(user).toEqual({ user_id: '7', email: 'ann@example.com', cognito_id: 'c', expires_at: null });
  dispatch(actions.setUser({}));
  expect(getState().Auth.user).toBe(user);
  expect(isAuthenticated()).toBe(true);

  dispatch(actions.sendEmailVerificationSuccess());
  dispatch(actions.signOutUser());
  dispatch(actions.signOutUserSuccess());
  const done = { loading: false, data: {}, error: null };
  expect(getState().Auth).toEqual({
    user: {},
    lastEmailVerifiedTime: 5000,
    sendEmailVerificationState: done,
    signOutState: done,
  });
  expect(isAuthenticated()).toBe(false);
  vi.useRealTimers();
});

test.each(['signOutUserSuccess', 'deleteUserSuccess'] as const)(
  '%s leaves no data of the user for the next one',
  (leave) => {
    const { dispatch, getState } = startTestStore();
    const ann = { user_id: '7', email: 'ann@example.com', first_name: 'Ann' };
    dispatch(actions.createUserWithEmailAndPasswordSuccess(ann));
    dispatch(actions.signInSuccess(ann));
    dispatch(actions.setUser(ann));
    dispatch(calculatorActionCreators.addCalculatorSearchHistory({ deviceCategoryId: '3', text: 'annatto' }));
    const data = [{ result_node_id: 'n1', result_node: { node_id: 'n1', name: 'Annatto rice' } }];
    dispatch(historyActionCreators.getCookAgainSuccess({ modelNumber: 'TP21-6-WIFI', data }));
    dispatch(actions[leave]());
    const { Auth, Calculator, History } = getState();
    expect(JSON.stringify([Auth, Calculator, History])).not.toMatch(/ann/i);
  },
);

test.each([
  [{}, true],
  [{ token: '', expires_at: null }, true],
  [{ isNewUser: false }, false],
  [{ cognito_id: 'c' }, false],
])('%j is an empty user: %s', (user, isEmpty) => {
  expect(checkEmptyUser(user)).toBe(isEmpty);
});

test('only the first settings record is read, and missing settings read as empty ones', () => {
  const { dispatch, getState } = startTestStore();
  const read = () => [
    userNotificationSettingsSelector(getState()),
    userShoppingSettingsSelector(getState()),
    userShoppingPreferredPlatformIdSelector(getState()),
  ];
  expect(read()).toEqual([{}, {}, undefined]);
  expect(read()[0]).toBe(read()[0]);
  const shopping = { preferred_platform_id: 'shop' };
  dispatch(actions.setUser({ settings: [{ shopping }, { notifications: { cooking: true } }] }));
  expect(read()).toEqual([{}, shopping, 'shop']);
});
