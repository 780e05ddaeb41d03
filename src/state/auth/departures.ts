import { authActionCreators } from './actions';

/** With these the person is gone. */
export const departures = [
  authActionCreators.signOutUserSuccess,
  authActionCreators.deleteUserSuccess,
  authActionCreators.clearUser,
];
