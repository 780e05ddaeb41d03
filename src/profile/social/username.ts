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

/** The key of what is wrong with the characters. A person called Zoé would read that letters are allowed. */
export function findCharacterMessage(username: string) {
  if (isValidUsername(username)) return undefined;
  return isValidUsername(username.replace(/[\p{L}\p{M}]/gu, '')) ? 'usernameAccents' : 'usernameInvalid';
}
