import { languageRules } from '@/i18n/languages';
import { languageSelect, regionSelect } from '@/state/settings/region';

export const isBritish = (): boolean => regionSelect({ GB: true, default: false }) === true;

/** Whether recipes and profiles are available. They exist only in some languages, and not in Great Britain. */
export const hasRecipes = (): boolean => !isBritish() && languageSelect(languageRules)?.hasRecipes === true;
