/** Whether a public name has only characters that are allowed. How long it may be is the form's matter. */
export const isValidUsername = (username: string): boolean => /^[A-Za-z0-9 ._-]*$/.test(username);
