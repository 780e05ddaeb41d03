/*
 * Builds the spoken names of the remove action, in English and French.
 */
import { makeSpokenNames } from '@/i18n/makeSpokenNames';

export const useSpokenHistoryNames = makeSpokenNames({ remove: 'Delete' }, { remove: 'Supprimer' });
