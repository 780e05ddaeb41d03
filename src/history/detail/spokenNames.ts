/*
 * Supplies the spoken names of the favorites button in English and French.
 */
import { makeSpokenNames } from '@/i18n/makeSpokenNames';

export const useSpokenDetailNames = makeSpokenNames(
  { save: 'Add to favorites', liked: 'In your favorites' },
  { save: 'Ajouter aux favoris', liked: 'Dans vos favoris' },
);
