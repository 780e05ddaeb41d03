import { expect, test } from 'vitest';
import {
  featureFlagActions,
  featureFlagReducer,
  selectAllFeatureFlags,
  selectFeatureFlagByName,
} from './slice';

const { toggleFlag } = featureFlagActions;

test('a toggle sets the opposite of the value in its payload', () => {
  const start = featureFlagReducer(undefined, { type: '' });
  const shown = { name: 'lowResVideos', enabled: false };

  const once = featureFlagReducer(start, toggleFlag(shown));
  const twice = featureFlagReducer(once, toggleFlag(shown));
  expect(selectFeatureFlagByName({ FeatureFlags: once }, 'lowResVideos')?.enabled).toBe(true);
  expect(twice).toEqual(once);
  expect(featureFlagReducer(start, toggleFlag({ name: 'nothing', enabled: true }))).toBe(start);
  expect(selectAllFeatureFlags({ FeatureFlags: start })[0]?.name).toBe('lowResVideos');
});
