import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { AuthServiceUser, AuthUser, SignInRequest, UserSettings } from './types';

/** One update of the user's record: the names, the email address, or whether that address is verified. */
type UserUpdate = { firstName?: string; lastName?: string } | { email: string } | { email_verified: boolean };

interface NewAccount {
  firstName: string;
  lastName: string;
  email: string;
  password: string;
}

export const authActionCreators = {
  /** Merges these fields into the user's record. Other fields are kept. */
  setUser: createAction<Partial<AuthUser>>('SET_USER'),
  clearUser: createAction('CLEAR_USER'),
  signIn: createAction<SignInRequest>('SIGN_IN'),
  signInSuccess: createAction<AuthServiceUser>('SIGN_IN_SUCCESS'),
  signInFailed: createAction<PromiseError>('SIGN_IN_FAILED'),
  /** The payload is whether to end the user's running recipes first. */
  signOutUser: createAction<boolean | undefined>('SIGN_OUT_USER'),
  signOutUserSuccess: createAction('SIGN_OUT_USER_SUCCESS'),
  signOutUserFailed: createAction<PromiseError>('SIGN_OUT_USER_FAILED'),
  deleteUser: createAction('DELETE_USER'),
  deleteUserSuccess: createAction('DELETE_USER_SUCCESS'),
  deleteUserFailed: createAction<PromiseError>('DELETE_USER_FAILED'),
  createUserWithEmailAndPassword: createAction<NewAccount>('CREATE_USER_WITH_EMAIL_AND_PASSWORD'),
  createUserWithEmailAndPasswordSuccess: createAction<AuthServiceUser>(
    'CREATE_USER_WITH_EMAIL_AND_PASSWORD_SUCCESS',
  ),
  createUserWithEmailAndPasswordFailed: createAction<PromiseError>(
    'CREATE_USER_WITH_EMAIL_AND_PASSWORD_FAILED',
  ),
  sendPasswordResetEmail: createAction<{ email: string }>('SEND_PASSWORD_RESET_EMAIL'),
  sendPasswordResetEmailSuccess: createAction('SEND_PASSWORD_RESET_EMAIL_SUCCESS'),
  sendPasswordResetEmailFailed: createAction<PromiseError>('SEND_PASSWORD_RESET_EMAIL_FAILED'),
  sendEmailVerification: createAction('SEND_EMAIL_VERIFICATION'),
  sendEmailVerificationSuccess: createAction('SEND_EMAIL_VERIFICATION_SUCCESS'),
  sendEmailVerificationFailed: createAction<PromiseError>('SEND_EMAIL_VERIFICATION_FAILED'),
  /** Sends the mail even if the last one is recent. */
  forceSendEmailVerification: createAction('FORCE_SEND_EMAIL_VERIFICATION'),
  startEmailVerifiedTimer: createAction('START_EMAIL_VERIFIED_TIMER'),
  stopEmailVerifiedTimer: createAction('STOP_EMAIL_VERIFIED_TIMER'),
  checkIfEmailVerified: createAction('CHECK_EMAIL_VERIFIED'),
  checkIfEmailVerifiedSuccess: createAction<boolean>('CHECK_EMAIL_VERIFIED_SUCCESS'),
  checkIfEmailVerifiedFailed: createAction<PromiseError>('CHECK_EMAIL_VERIFIED_FAILED'),
  reauthenticate: createAction<SignInRequest>('RE_AUTHENTICATE'),
  reauthenticateSuccess: createAction('RE_AUTHENTICATE_SUCCESS'),
  reauthenticateFailed: createAction<PromiseError>('RE_AUTHENTICATE_FAILED'),
  updateUser: createAction<UserUpdate>('UPDATE_USER'),
  updateUserSuccess: createAction('UPDATE_USER_SUCCESS'),
  updateUserFailed: createAction<PromiseError>('UPDATE_USER_FAILED'),
  /** The payload is the new password. */
  updatePassword: createAction<string>('UPDATE_PASSWORD'),
  updatePasswordSuccess: createAction('UPDATE_PASSWORD_SUCCESS'),
  updatePasswordFailed: createAction<PromiseError>('UPDATE_PASSWORD_FAILED'),
  syncUserDevices: createAction('SYNC_USER_DEVICES'),
  updateUserSettings: createAction<Pick<UserSettings, 'notifications' | 'shopping'>>('UPDATE_USER_SETTINGS'),
  /** Sent once for several updates in a row, after the last one. */
  updateUserSettingsSuccess: createAction('UPDATE_USER_SETTINGS_SUCCESS'),
  updateUserSettingsFailed: createAction<PromiseError>('UPDATE_USER_SETTINGS_FAILED'),
  getUserSettings: createAction('GET_USER_SETTINGS'),
  getUserSettingsSuccess: createAction('GET_USER_SETTINGS_SUCCESS'),
  getUserSettingsFailed: createAction<PromiseError>('GET_USER_SETTINGS_FAILED'),
};
