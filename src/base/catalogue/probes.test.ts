/*
 * Checks how a probe's variant, number and decal lead to its icon and its two pictures, and tests
 * the helpers for battery icons, group pictures, number colours and displayable times. The first
 * table sends one set of attributes through both the icon and the picture functions, so the two
 * can't drift apart. The other tables sit on or next to the values where a result changes.
 */
import { expect, test } from 'vitest';
import { isWithinLimit } from './probeDisplay';
import { getMultiProbeImage, getProbeFullViewImage, getProbeImage } from './probePictures';
import { getBatteryIcon, getProbeFontColor, getProbeIcon } from './probes';

// Decal 1 only matters for older generations: "TV12-PR-02" turns into "TV12-QPR-02", while
// "TV12-PRC-04" stays as it is. "TV12-PRD-03" has its own icon entry but uses the pictures of
// "TV12-PRC-03".
test.each([
  ['no variant and the number 3', { probeNumber: 3 }, 'probe3Circle', 'TV12-PR-03'],
  ['no variant and the number 4', { probeNumber: 4 }, 'probe4', 'TV12-PRC-04'],
  [
    'a large white number',
    { modelVariant: 'TV12-PR-02', probeNumber: 2, decalType: 1 },
    'probe2',
    'TV12-QPR-02',
  ],
  ['a variant of a later generation', { modelVariant: 'TV12-PRC-04', decalType: 1 }, 'probe4', 'TV12-PRC-04'],
  ['a variant that shares pictures', { modelVariant: 'TV12-PRD-03' }, 'probe3', 'TV12-PRC-03'],
  ['an unknown variant', { modelVariant: 'TV12-NEW' }, 'placeholder', undefined],
])('a probe with %s has its icon and pictures', (_, attributes, icon, variant) => {
  const full = { modelVariant: undefined, probeNumber: undefined, decalType: undefined, ...attributes };
  expect(getProbeIcon(full).name).toBe(icon);
  // Without an expected variant, both picture functions must return undefined, although the icon
  // still falls back to a placeholder.
  const named = (kind: string) => (variant ? expect.stringContaining(`${variant}-${kind}`) : undefined);
  expect([getProbeImage(full), getProbeFullViewImage(full)]).toEqual([named('handle'), named('full')]);
});

// 6 is just above the low threshold of 5, and 75 still belongs to the step below full. An unknown
// level is shown as full.
test.each([
  [0, false, 'batteryLow'],
  [6, false, 'battery25'],
  [75, false, 'battery75'],
  [80, true, 'battery100Charging'],
  [undefined, false, 'battery100'],
])('a battery at %s, charging %s, has the icon %s', (batteryLevel, charging, name) => {
  expect(getBatteryIcon({ batteryLevel, charging })).toEqual({ name });
});

test('a group with a colourful probe has a colourful picture, and some numbers have special colours', () => {
  expect(getMultiProbeImage([{ model_variant: 'TV12-PR-01' }, {}])).toContain('AllBlack');
  expect(getMultiProbeImage([{ model_variant: 'TV12-PR-01' }, { model_variant: 'TV12-PRD-02' }])).toContain(
    'Colorful',
  );
  // The "GR" variant also contains "PRC-01", but only the "GR" part decides its colour.
  expect(['TV12-PRC-01-CCG1-GR', 'TV12-PRC-05-W', undefined].map(getProbeFontColor)).toEqual([
    'surfaceV3Probe1B',
    'surfaceV250Probe0',
    'surfaceSecondary',
  ]);
});

// The limit itself is excluded: 356,399 passes and 356,400 doesn't. A short `remainingTime` makes
// the same long cooking time acceptable, and 0 alone isn't shown.
test.each([
  [{ remainingCookingTime: 356_399 }, true],
  [{ remainingCookingTime: 356_400 }, false],
  [{ remainingCookingTime: 356_400, remainingTime: 5 }, true],
  [{ remainingCookingTime: 0 }, false],
])('whether the times %j can be shown: %s', (times, expected) => {
  expect(isWithinLimit(times)).toBe(expected);
});
