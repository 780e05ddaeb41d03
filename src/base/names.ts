const capitalize = (name = '') => name.charAt(0).toUpperCase() + name.slice(1).toLowerCase();

/** "ann", "DOE" reads "Ann Doe". */
export const getShownName = (firstName?: string, lastName?: string): string =>
  `${capitalize(firstName)} ${capitalize(lastName)}`;

/** "mary-ann" reads "MARY ANN". */
export const getLoudName = (name = ''): string =>
  name
    .replace(/(\p{Ll})(\p{Lu})/gu, '$1 $2')
    .split(/[^\p{L}\p{M}\p{N}]+/u)
    .filter(Boolean)
    .join(' ')
    .toUpperCase();
