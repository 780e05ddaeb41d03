/** Whether a public name has only allowed characters. The form checks the length. */
export const isValidUsername = (username: string): boolean => /^[A-Za-z0-9 ._-]*$/.test(username);
