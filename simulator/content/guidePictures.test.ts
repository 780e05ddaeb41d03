import { expect, test } from 'vitest';
import { TEMPERATURE_GUIDE } from '../../src/base/catalogue/temperatureGuide.ts';
import { drawings } from './pictures/drawings.ts';

test('the media host has every picture of the temperature guide', () => {
  const names = TEMPERATURE_GUIDE.flatMap(({ icon, doneness }) => [
    icon,
    ...doneness.flatMap(({ image }) => image?.replace(/^.*\/|\.png$/g, '') ?? []),
  ]);
  expect(names).toHaveLength(39);
  expect(names.filter((name) => !drawings[name])).toEqual([]);
});
