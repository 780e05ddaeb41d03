import { isValidUsername } from '@/base/username';

const MIN_LENGTH = 3;
export const USERNAME_MAX_LENGTH = 22;

/** Whether a username can be saved. It must be long enough without the spaces around it, because they aren't sent. */
export const canSaveUsername = (username: string): boolean =>
  isValidUsername(username) && username.trim().length >= MIN_LENGTH;

/** Returns the translation key of the error if the length is wrong. */
export function findUsernameLengthError(username: string) {
  if (username.length >= MIN_LENGTH && username.length <= USERNAME_MAX_LENGTH) return undefined;
  return isValidUsername(username) ? 'usernameLimit' : 'usernameLimitAndInvalid';
}

/**
 * Returns the translation key of the error if characters are invalid. Accented letters have their own message, because
 * the general one says that letters are allowed.
 */
export function findUsernameCharacterError(username: string) {
  if (isValidUsername(username)) return undefined;
  return isValidUsername(username.replace(/[\p{L}\p{M}]/gu, '')) ? 'usernameAccents' : 'usernameInvalid';
}
