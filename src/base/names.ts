/** Joins names as they were typed, so that "O'Neil-Doe" and "McDonald" keep their capitals. */
export const joinNames = (...names: (string | undefined)[]): string => names.filter(Boolean).join(' ');

/** Returns a name in capitals, for example "MARY ANN" for "mary-ann". */
export const getUpperCaseName = (name = ''): string =>
  name
    .replace(/(\p{Ll})(\p{Lu})/gu, '$1 $2')
    .split(/[^\p{L}\p{M}\p{N}]+/u)
    .filter(Boolean)
    .join(' ')
    .toUpperCase();

/** Removes the comma from the end of a greeting without a name, such as "NO PROBLEM, ". */
export const removeGreetingComma = (greeting: string): string => greeting.replace(/, $/, '');
