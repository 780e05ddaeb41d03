/*
 * Checks that `drawings` has an entry for the pictures that the app's catalogues name.
 */
import { expect, test } from 'vitest';
import { TEMPERATURE_GUIDE } from '../../src/base/catalogue/temperatureGuide.ts';
import {
  BAGEL_SHADE_IMAGES,
  getToastImages,
  TOAST_SHADE_IMAGES,
} from '../../src/cooking/oven/cards/toastShades.ts';
import { drawings } from './pictures/drawings.ts';

test('the media host has all pictures of the temperature guide', () => {
  // Drawings are keyed by bare file name, so folders and '.png' are cut off. A missing image adds
  // nothing.
  const names = TEMPERATURE_GUIDE.flatMap(({ icon, doneness }) => [
    icon,
    ...doneness.flatMap(({ image }) => image?.replace(/^.*\/|\.png$/g, '') ?? []),
  ]);
  expect(names).toHaveLength(39);
  // Comparing with an empty list makes a failure print the missing names.
  expect(names.filter((name) => !drawings[name])).toEqual([]);
});

test('the media host has pictures of bread and bagels in all shades', () => {
  const pictures = [
    ...getToastImages(TOAST_SHADE_IMAGES, false),
    ...getToastImages(BAGEL_SHADE_IMAGES, true),
  ];
  // Pins the address format that the check below strips.
  expect(pictures[9]).toMatch(/\/images\/calculator\/1024\/img_bagel_shade5_01\.png$/);
  expect(pictures.filter((address) => !drawings[address.replace(/^.*\/|\.png$/g, '')])).toEqual([]);
});
