import { makeSpokenNames } from '@/i18n/makeSpokenNames';

export const useSpokenNames = makeSpokenNames({ clear: 'Clear' }, { clear: 'Effacer' });
