import { expect, test } from 'vitest';
import { compareVersions } from './versions';

test('versions are compared correctly in all notations', () => {
  const ascending = [
    undefined,
    '0.9.9',
    'v1.0.0-dev',
    '1.0.0-dev.2',
    'v1.0.0-dev.10',
    '1.0',
    'V1.0.1',
    '1.2.0',
    'v1.10.0-beta',
    '1.10.0',
  ];
  expect(ascending.toReversed().sort(compareVersions)).toEqual([...ascending.slice(1), undefined]);
  for (const [index, version] of ascending.entries()) {
    expect(compareVersions(version, version)).toBe(0);
    if (index) expect(compareVersions(ascending[index - 1], version)).toBeLessThan(0);
  }
});

test('an invalid version counts as the oldest', () => {
  expect(compareVersions('unknown', '0.0.1')).toBeLessThan(0);
  expect(compareVersions('unknown', null)).toBe(0);
  expect(compareVersions('v2', '2.0.0')).toBe(0);
});
