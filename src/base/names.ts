/** As they were typed: "O'Neil-Doe" and "McDonald" know their capitals best. */
export const getShownName = (...names: (string | undefined)[]): string => names.filter(Boolean).join(' ');

/** "mary-ann" reads "MARY ANN". */
export const getLoudName = (name = ''): string =>
  name
    .replace(/(\p{Ll})(\p{Lu})/gu, '$1 $2')
    .split(/[^\p{L}\p{M}\p{N}]+/u)
    .filter(Boolean)
    .join(' ')
    .toUpperCase();

/** "NO PROBLEM, " is how a greeting ends for somebody whose account has no name. */
export const endGreeting = (greeting: string): string => greeting.replace(/, $/, '');
