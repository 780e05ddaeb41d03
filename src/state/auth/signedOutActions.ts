import { authActionCreators } from './actions';

/** The actions after which nobody is signed in on this phone. */
export const signedOutActions = [
  authActionCreators.signOutUserSuccess,
  authActionCreators.deleteUserSuccess,
  authActionCreators.clearUser,
];
