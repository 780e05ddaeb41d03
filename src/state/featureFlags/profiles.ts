import { languageRules } from '@/i18n/languages';
import { languageSelect } from '@/state/settings/region';
import { type FeatureFlagsSliceState, selectFeatureFlagByName } from './slice';

/** Whether users have social profiles. Languages without recipes have none, whatever the flag says. */
export const hasProfilesSelector = (state: { FeatureFlags: FeatureFlagsSliceState }): boolean =>
  languageSelect(languageRules)?.hasRecipes === true &&
  (selectFeatureFlagByName(state, 'profile')?.enabled ?? false);
