import { expect, test } from 'vitest';
import { config } from '@/base/config';
import { linkedPaths } from '../../app.config';
import { buildDeepLink, constructMinimalState, getStateFromUrl } from './linkPaths';

const main = { name: 'Main' };
/** Leaves out the link itself, which the navigation state contains as `path`. */
const withoutPath = (key: string, value: unknown) => (key === 'path' ? undefined : value);
const analytics = { screen_content_id: 'D1' };

test.each([
  ['recipes/7', [main, { name: 'RecipeOverview', params: { recipeId: '7' } }]],
  ['recipes/7/story', [main, { name: 'Stories', params: { recipeId: '7' } }]],
  ['comments/1/replies', [main, { name: 'Replies', params: { parentCommentId: '1' } }]],
  ['comments/1/replies/2', [main, { name: 'Replies', params: { parentCommentId: '1', commentId: '2' } }]],
  ['basket', [main, { name: 'Basket' }]],
  ['devices/D1/details', [main, { name: 'ApplianceDetails', params: { deviceId: 'D1' } }]],
  ['support/videos', [main, { name: 'AboutVideos' }]],
  ['appliance-share-invitation', [main, { name: 'ApplianceShareInvitation' }]],
  [
    'devices/thermometer/D1/sessions/S1',
    [main, { name: 'ThermometerActiveCook', params: { deviceId: 'D1', sessionId: 'S1' } }],
  ],
  ['onboarding', [main, { name: 'OnboardingModal', state: { routes: [{ name: 'SetupDevice' }] } }]],
])('torvel://%s', (path, routes) => {
  expect(getStateFromUrl(`torvel://${path}`)).toMatchObject({ routes });
  // Phones must also open the app for the web site's address with this path.
  expect(linkedPaths.some((start) => `/${path}`.startsWith(start))).toBe(true);
});

test('a link that opens the set-up of an appliance can only choose the kind of appliance', () => {
  const link = 'torvel://onboarding?model_number=TV11&connectToBtOnly=true&deviceId=D1&deviceCategory=4';
  const params = { model_number: 'TV11', deviceCategory: '4', isLinked: true };
  expect(getStateFromUrl(link)?.routes[1]?.state?.routes).toEqual([
    expect.objectContaining({ name: 'SetupDevice', params }),
  ]);
});

test('a link to a story can’t choose its title', () => {
  const routes = getStateFromUrl('torvel://recipes/7/story?headerTitle=Call%200900&startingIndex=x')?.routes;
  expect(routes?.at(-1)?.params).toEqual({ recipeId: '7' });
});

test.each([
  ['cooker', 'CookerControl'],
  ['oven', 'OvenControl'],
])('a link to a %s opens it above the list in the Cook Control tab', (kind, name) => {
  const screens = { routes: [{ name: 'CookControlMain' }, { name, params: { deviceId: 'D1' } }] };
  expect(getStateFromUrl(`torvel://devices/${kind}/D1`)).toMatchObject({
    routes: [{ name: 'Main', state: { routes: [{ name: 'CookControl', state: screens }] } }],
  });
});

test.each(['devices/oven/5', 'recipes/5', 'basket'])(
  "a link to %s can't name another screen in its query",
  (path) => {
    const plain = JSON.stringify(getStateFromUrl(`torvel://${path}?from=mail`)?.routes, withoutPath);
    const link = `torvel://${path}?screen=SignIn&from=mail&params=%7B%7D`;
    expect(JSON.stringify(getStateFromUrl(link)?.routes, withoutPath)).toBe(plain);
  },
);

test.each([
  [encodeURIComponent(JSON.stringify(analytics)), analytics],
  ['{broken', undefined],
  ['7', undefined],
  ['%5B1%5D', undefined],
  ['%E0%A4%A', undefined],
])('the parameter analytics=%s of a link must be a record', (text, expected) => {
  const state = getStateFromUrl(`torvel://devices/D1/details?analytics=${text}`);
  expect(state?.routes[1]?.params).toEqual({ deviceId: 'D1', analytics: expected });
});

test.each([
  'torvel://devices/cooker/%E0%A4%A',
  'torvel://nowhere',
  'torvel://',
  'https://elsewhere.example/basket',
  `${config.WEBSITE_URL}0/basket`,
  '%',
  '',
])('"%s" opens nothing', (url) => {
  expect(getStateFromUrl(url)).toBeUndefined();
});

test("links to the web site open the same screens as links with the app's own scheme", () => {
  expect(getStateFromUrl(`${config.WEBSITE_URL}/basket`)).toMatchObject({
    routes: [main, { name: 'Basket' }],
  });
});

test('links built by the app open the right screens', () => {
  expect(buildDeepLink('Stories', { recipeId: 'a/b' })).toBe('torvel:///recipes/a%2Fb/story');

  const replies = buildDeepLink('Replies', { parentCommentId: '1', highlightParentComment: true });
  expect(getStateFromUrl(replies)?.routes[1]?.params).toEqual({
    parentCommentId: '1',
    highlightParentComment: 'true',
  });

  const details = buildDeepLink('ApplianceDetails', { deviceId: 'D1', analytics });
  expect(getStateFromUrl(details)?.routes[1]?.params).toEqual({ deviceId: 'D1', analytics });
});

test('a nested target becomes nested states', () => {
  const target = { screen: 'CookControl', params: { screen: 'CookControlMain' } };
  const list = { routes: [{ name: 'CookControlMain' }] };
  expect(constructMinimalState('Main', target)).toEqual({
    routes: [{ name: 'Main', state: { routes: [{ name: 'CookControl', state: list }] } }],
  });
});
