/*
 * Checks how stored names and old addresses become the addresses from which media are loaded, and
 * how links are parsed. Most cases are tables of inputs and exact results, so a change to a host,
 * size folder or fallback shows up as a different string. The expected hosts come from the
 * environment stubbed at the top, which all the address cases share.
 */
import { expect, test, vi } from 'vitest';
import { extractUrlFromDeepLink, getDeepLinkParams } from '@/cloud/unused/deepLinks';
import { getFileExtensionFromUrl, getFileNameFromUrl, getFileNameWithExtensionFromUrl } from './files';
import {
  createAndResizeImageUrl,
  getUploadPictureCloudfrontUrl,
  resizedImageUrl,
  resizeIcon,
} from './images';
import {
  getCookingCategoryImageObj,
  getNotificationImageObj,
  type HistoryPictureData,
} from './pictureChoice';
import { getVideoUrl } from './videos';

// Hoisted above the imports, because modules that read these variables while loading would
// otherwise miss the stubs.
vi.hoisted(() => {
  vi.stubEnv('EXPO_PUBLIC_MEDIA_CDN', 'https://{host}.cdn.example');
  vi.stubEnv('EXPO_PUBLIC_ASSET_ENDPOINT', 'https://assets.cdn.example');
  vi.stubEnv('EXPO_PUBLIC_MEDIA_ENDPOINT', 'https://media-dev.cdn.example');
  vi.stubEnv('EXPO_PUBLIC_WEBSITE_URL', 'https://www.torvel.example');
});

const PLACEHOLDER = 'https://assets.cdn.example/images/placeholder.jpg';

// Both storage forms yield the kind "recipes": from "torvel-recipes.s3.amazonaws.com" the storage
// suffix is cut off, while in the other form the bucket is the first part of the path. The last
// two rows yield no known kind, so they stay unchanged. The folder 512 is the default for devices
// other than tablets.
test.each([
  ['', PLACEHOLDER],
  [
    'https://media-dev.cdn.example/profiles/a.jpg?version=1',
    'https://media-dev.cdn.example/profiles/512/a.jpg?version=1',
  ],
  ['https://recipes.torvel.example/soup/a.jpg', 'https://recipes.cdn.example/soup/512/a.jpg'],
  ['https://torvel-recipes.s3.amazonaws.com/soup/a.jpg', 'https://recipes.cdn.example/soup/512/a.jpg'],
  ['https://s3.amazonaws.com/torvel-recipes/soup/a.jpg', 'https://recipes.cdn.example/soup/512/a.jpg'],
  ['https://pictures.example/me.jpg', 'https://pictures.example/me.jpg'],
  ['file:///photos/me.jpg', 'file:///photos/me.jpg'],
])('the picture %s is loaded from %s', (imageUrl, expected) => {
  expect(resizedImageUrl({ imageUrl })).toBe(expected);
});

// In the second row the host is stripped first, leaving "ico_egg.png", so the format can replace
// "png". A name that is still a complete address after this step would keep its extension.
test.each([
  [{ fileName: 'ico_egg.png', size: '128' }, 'https://icons.cdn.example/128/ico_egg.png'],
  [
    { fileName: 'https://icons.torvel.example/ico_egg.png', format: 'webp' },
    'https://icons.cdn.example/512/ico_egg.webp',
  ],
  [{ fileName: 'img_egg_03.jpg' }, 'https://images.cdn.example/512/img_egg_03.jpg'],
  [{ fileName: '' }, PLACEHOLDER],
])('a stored name is converted to an address: %o', (picture, expected) => {
  expect(createAndResizeImageUrl(picture)).toBe(expected);
});

// Unlike pictures, videos get no size folder by default: without a resolution the path stays
// "/a/b.mp4".
test.each([
  [{ url: '' }, 'https://videos.cdn.example/placeholder.mp4'],
  [
    { url: 'https://torvel-videos.s3.amazonaws.com/a/b.mp4', resolution: 480 },
    'https://videos.cdn.example/a/480/b.mp4',
  ],
  [{ url: 'https://s3.amazonaws.com/torvel-recipes/a/b.mp4' }, 'https://recipes.cdn.example/a/b.mp4'],
])('the video %o is loaded from %s', (video, expected) => {
  expect(getVideoUrl(video)).toBe(expected);
});

test('the address of an uploaded photo depends on its category', () => {
  const upload = { mediaType: 'image', uploadMediaPath: 'a.jpg', versionId: 'v', commentId: 'c' };
  const address = (category: string) => getUploadPictureCloudfrontUrl({ ...upload, category });
  expect(address('profiles')).toBe('https://media-dev.cdn.example/profiles/images/a.jpg?version=v');
  expect(address('comments')).toBe('https://media-dev.cdn.example/comments/images/c/a.jpg');
  expect(address('recipes')).toBeUndefined();
});

// The query is cut off before the last slash is sought, or the first row would give "g". An empty
// address gives an empty extension, but a name without a dot gives undefined.
test.each([
  ['https://a.example/b/c.jpg?d=e.f/g', 'c.jpg', 'c', 'jpg'],
  ['a.b.jpg', 'a.b.jpg', 'a', 'b'],
  ['a', 'a', 'a', undefined],
  ['', '', '', ''],
])('file name of %s', (url, file, name, extension) => {
  expect(getFileNameWithExtensionFromUrl(url)).toBe(file);
  expect(getFileNameFromUrl(url)).toBe(name);
  expect(getFileExtensionFromUrl(url)).toBe(extension);
});

const noOvenIcon = () => null;
const picture = (type: 0 | 1 | 2 | 3 | 4, data: HistoryPictureData) =>
  getCookingCategoryImageObj({ type, data }, noOvenIcon);

test('the picture of a history entry depends on its data', () => {
  const egg = { icon: { uri: 'https://icons.cdn.example/128/egg.png' } };
  expect(picture(4, { icon: 'egg.png' })).toEqual(egg);
  expect(picture(4, { image: 'egg.png' })).toEqual(egg);
  expect(picture(0, { image: 'egg.png' })).toEqual({ image: 'egg.png' });
  expect(picture(1, {})).toEqual({ icon: 'manual' });
  expect(getCookingCategoryImageObj({ type: 1, data: {} }, () => 'dualCook')).toEqual({ icon: 'dualCook' });
  // An "img_" name gets a complete address with the folder 256, whereas "egg.png" above stays a
  // bare name for the same type.
  expect(picture(0, { image: 'img_a.jpg' })).toEqual({
    imageSource: { uri: 'https://images.cdn.example/256/img_a.jpg' },
    rotate: true,
  });
  expect(picture(3, { cover_photo: 'https://assets.cdn.example/a.jpg' })).toEqual({
    imageSource: { uri: 'https://assets.cdn.example/256/a.jpg' },
    rotate: false,
  });
  expect(picture(3, {})).toMatchObject({ rotate: false });
  expect(getNotificationImageObj({})).toEqual({ imageSource: { uri: PLACEHOLDER }, rotate: false });
  expect(resizeIcon()).toBe(PLACEHOLDER);
});

test('an external link is read, even a malformed one', () => {
  // Of a repeated parameter, the last value wins.
  expect(getDeepLinkParams('https://www.torvel.example/?screen=Recipe&id=1%202&id=3')).toEqual({
    screen: 'Recipe',
    id: '3',
  });
  // A lone "%" can't be decoded, so the raw text is expected back instead of an exception.
  expect(getDeepLinkParams('https://www.torvel.example/?id=%')).toEqual({ id: '%' });
  const carried = 'torvel://recipe?id=1';
  // Encoded, so that the "?" and "=" of the inner link stay part of one parameter value.
  const link = `https://torvel.example/?url=${encodeURIComponent(carried)}`;
  expect(extractUrlFromDeepLink(link)).toBe(carried);
  expect(extractUrlFromDeepLink(`https://other.example/?url=${carried}`)).toBeNull();
});
