import { languageSelect, regionSelect } from '@/state/settings/region';

export const isBritish = (): boolean => regionSelect({ GB: true, default: false }) === true;

/** The recipe and profile side of the app exists neither in Canadian French nor in Great Britain. */
export const hasRecipes = (): boolean => languageSelect({ 'fr-CA': false, default: !isBritish() }) === true;
