import { getLoudName } from '@/base/names';

/** "Élodie-Ann" is greeted as "ELODIE ANN", "O’Neil" as "ONEIL". */
export const getGreetingName = (name = ''): string =>
  getLoudName(
    name
      .normalize('NFD')
      .replace(/[\p{M}'’]/gu, '')
      .replace(/\p{N}+/gu, ' $& '),
  );
