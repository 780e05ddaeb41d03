import { authActionCreators } from './actions';

/** The actions after which nobody is signed in on this phone. */
export const departures = [
  authActionCreators.signOutUserSuccess,
  authActionCreators.deleteUserSuccess,
  authActionCreators.clearUser,
];
