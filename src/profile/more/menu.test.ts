/*
 * Tests the rules behind the menu without rendering anything. They cover which rows a build
 * offers, which icon stands for a set of appliances, and when a share waits for the user. Each
 * rule is a table of inputs and expected results, and the current time is passed in as a fixed
 * value.
 */
import { expect, onTestFinished, test } from 'vitest';
import { type BuildStage, config } from '@/base/config';
import { buildNavInfo, getPreferenceApplianceIcon } from './menu';
import { isShareAwaitingResponse } from './pendingShares';

/**
 * Listed in the order in which the rows are expected, because `toEqual` also compares the order.
 */
const developerRows = [
  'guidedCookingV2',
  'featureToggle',
  'sentryTesting',
  'appRatingTesting',
  'componentLibrary',
  'clearCachedImages',
  'liveActivityPlayground',
  'hapticsPlayground',
];

test.each<[BuildStage, boolean, string[]]>([
  ['PROD', false, ['region', 'shop']],
  ['BETA', true, ['region', 'probeRegulatoryCertification', 'shop']],
  ['DEV', false, ['region', 'shop', ...developerRows]],
])('rows of a %s build, with a registered probe: %s', (stage, hasRegisteredProbe, keys) => {
  const { ENV } = config;
  // `config` is shared, so the stage read before the change is put back even if the test fails.
  onTestFinished(() => void Object.assign(config, { ENV }));
  config.ENV = stage;
  const navSelection = ['region', 'probeRegulatoryCertification', 'shop'] as const;
  expect(buildNavInfo({ hasRegisteredProbe, navSelection }).map(({ key }) => key)).toEqual(keys);
});

const HUB = 'TV12-1B-HUB';
// In the last row the cooker comes after the oven and the hub but still wins: the kind decides,
// not the position.
test.each([
  [[], 'cooker'],
  [[HUB], 'thermometer'],
  [[HUB, 'TV11'], 'miniOven'],
  [['TV11', HUB, 'TP21-6-WIFI'], 'cooker'],
])('the icon for the appliances %j is a %s', (models, icon) => {
  const appliances = Object.fromEntries(
    models.map((model_number) => [model_number, { device: { model_number } }]),
  );
  expect(getPreferenceApplianceIcon(appliances)).toBe(icon);
});

const now = Date.parse('2026-05-01T12:00:00Z');
/**
 * Expires one second after `now`. The second row moves the expiry to exactly `now`, which already
 * counts as expired.
 */
const valid = { expired_at: '2026-05-01T12:00:01Z', owner_id: 'U1', requester_id: 'U2' };
test.each([
  ['a request to use the user’s own appliance is pending', valid, true],
  ['an expired share is no longer pending', { ...valid, expired_at: '2026-05-01T12:00:00Z' }, false],
  ['a share without an expiry date counts as expired', { ...valid, expired_at: null }, false],
  ['an invitation that the user has sent isn’t pending for them', { ...valid, requester_id: 'U1' }, false],
])('%s', (_, share, isOpen) => {
  expect(isShareAwaitingResponse(share, 'U1', now)).toBe(isOpen);
});
