import { expect, test } from 'vitest';
import { imageAssets } from '@/assets/imageAssets';
import { DeviceCategoryInfo, getDeviceImage, getDevicePageByCategory } from './appliancePictures';

test.each([
  ['a cooker', { model_number: 'TP21-6-WIFI' }, 'TP21-6-WIFI-frontView'],
  [
    'a variant of a hub',
    { model_number: 'TV12-3C-HUB', model_variant: 'TV12-3C-HUB-CCG1' },
    'TV12-3C-HUB-CCG1-',
  ],
  ['a hub that looks like another model', { model_number: 'TV12-2D-HUB-CCG1' }, 'TV12-2C-HUB-CCG1-overhead'],
  ['the dehydrator', { model_number: 'TP24-SQ-WIFI' }, 'thumbnailMissing'],
  ['no appliance', undefined, 'thumbnailMissing'],
])('the right picture is shown for %s', (_, device, file) => {
  expect(getDeviceImage(device)).toContain(file);
});

test('an unknown hub has no picture', () => {
  expect(getDeviceImage({ model_number: 'TV12-9Z-HUB' })).toBeUndefined();
});

test("each appliance family has its own picture and product page; an unknown family gets the website's front page", () => {
  const pages = ['2', '3', '4', '1', ''].map(getDevicePageByCategory);
  expect(new Set(pages).size).toBe(4);
  expect(pages[3]).toBe(pages[4]);
  expect(DeviceCategoryInfo['3']?.largePicture).toBe(imageAssets.devices.sideView['TV12-3B-HUB']);
  expect(DeviceCategoryInfo['1']).toBeUndefined();
});
