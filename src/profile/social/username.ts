import { isValidUsername } from '@/base/username';

const MIN_LENGTH = 3;
export const USERNAME_MAX_LENGTH = 22;

/** Both lengths count: as it was typed, and without the blanks around it, which are not sent. */
export const canSaveUsername = (username: string): boolean =>
  isValidUsername(username) && username.trim().length >= MIN_LENGTH;

/** The key of what is wrong with the length. */
export function findLengthMessage(username: string) {
  if (username.length >= MIN_LENGTH && username.length <= USERNAME_MAX_LENGTH) return undefined;
  return isValidUsername(username) ? 'usernameLimit' : 'usernameLimitAndInvalid';
}

export const findCharacterMessage = (username: string) =>
  isValidUsername(username) ? undefined : 'usernameInvalid';
