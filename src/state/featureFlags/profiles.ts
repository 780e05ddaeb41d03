import { languageSelect } from '@/state/settings/region';
import { type FeatureFlagsSliceState, selectFeatureFlagByName } from './slice';

/** Whether people have social profiles. In Canadian French there are none, whatever the flag says. */
export const hasProfilesSelector = (state: { FeatureFlags: FeatureFlagsSliceState }): boolean =>
  languageSelect({ 'fr-CA': false, default: true }) === true &&
  (selectFeatureFlagByName(state, 'profile')?.enabled ?? false);
