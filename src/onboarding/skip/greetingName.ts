import { getUpperCaseName } from '@/base/names';

/**
 * Returns a first name in capitals for a greeting, for example "ELODIE ANN" for "Élodie-Ann" and "ONEIL" for "O’Neil".
 */
export const getGreetingName = (name = ''): string =>
  getUpperCaseName(
    name
      .normalize('NFD')
      .replace(/[\p{M}'’]/gu, '')
      .replace(/\p{N}+/gu, ' $& '),
  );
