import { createSelector } from '@reduxjs/toolkit';

interface SignedInUser {
  user_id?: string;
  email?: string;
  first_name?: string;
}

/** The little that is read here of the two account slices. */
interface AccountState {
  Auth?: { user: SignedInUser };
  UserClient?: { clientId: string };
}

const NOBODY: SignedInUser = {};

/** An empty record while nobody is signed in. */
export const userSelector = (state: object) => (state as AccountState).Auth?.user ?? NOBODY;

export const firstNameSelector = createSelector([userSelector], (user) => user.first_name);

/** This installation's id at the users service; empty until it is registered. */
export const clientIdSelector = (state: object) => (state as AccountState).UserClient?.clientId ?? '';
