/*
 * Checks which analytics events the feed's log functions send. The analytics module is replaced,
 * so that its functions for impressions and clicks both end in one shared mock, which gets the
 * kind of event first, then the screen and the attributes. The first test goes through the
 * component types as a table, and the second reads the last three clicks.
 */
import { expect, test, vi } from 'vitest';
import type { HomeFeedComponent } from '@/cloud/graphql/documents/homeFeedTypes';
import { logFeedComponentImpression, logFeedTrailerClick, logStoryCardClick } from './feedAnalytics';

/**
 * Hoisted, because vitest moves `vi.mock` above the imports, and the mock has to exist by then.
 */
const logEvent = vi.hoisted(() => vi.fn());
vi.mock('@/platform/analytics', () => ({
  logImpression: (screen: string, attributes: object) => logEvent('impression', screen, attributes),
  logClick: (screen: string, attributes: object) => logEvent('click', screen, attributes),
}));

/**
 * Shared by the expected impressions. The index 4 is the one that the test passes in.
 */
const inFeed = { component_index: 4, section_name: 'feed', feature_code: 'homepage_feed' };
/**
 * The null name shows that a trending row keeps the place of a recipe without a name, so that
 * names and ids still match.
 */
const recipes = [
  { recipe_id: 'a', name: 'Apple Pie' },
  { recipe_id: 'b', name: null },
];

test.each([
  [{ __typename: 'GreetingComponent', greeting: {} }, undefined],
  [{ __typename: 'StoryComponent', stories: [] }, undefined],
  [{ __typename: 'QuizComponent' }, undefined],
  [
    { __typename: 'BannerComponent', banner: { banner_id: 'b', header: 'Spring' } },
    { component_name: 'feed_banner', component_content: 'Spring', component_content_id: 'b' },
  ],
  [
    { __typename: 'ChefTipComponent', tip: { chef_tip_id: 't', tip: 'Rest it.' } },
    { component_name: 'feed_chef_tip', component_content: 'Rest it.', component_content_id: 't' },
  ],
  [
    { __typename: 'KitchenInsightComponent', kitchen_insight: { kitchen_insight_id: 'k', name: null } },
    { component_name: 'feed_kitchen_insight', component_content_id: 'k' },
  ],
  [
    { __typename: 'TrailerComponent', recipe: recipes[0] },
    { component_name: 'feed_trailer', component_content: 'Apple Pie', component_content_id: 'a' },
  ],
  [
    { __typename: 'HowtosComponent', howtos: [{ name: 'Chop' }, { name: 'Stir' }] },
    { component_name: 'feed_how_to', extra_attributes: { howtos: ['Chop', 'Stir'] } },
  ],
  [
    { __typename: 'TrendingComponent', trending: recipes },
    {
      component_name: 'feed_trending',
      extra_attributes: { recipe_ids: ['a', 'b'], recipes: ['Apple Pie', null] },
    },
  ],
])('for the component %o, the right impression is logged', (component, attributes) => {
  // The cases share the mock, so calls of the previous case would otherwise count as well.
  logEvent.mockClear();
  logFeedComponentImpression(component as HomeFeedComponent, 4);
  const expectedCalls = attributes ? [['impression', 'HomeMain', { ...attributes, ...inFeed }]] : [];
  // `toEqual` ignores keys that are undefined. The kitchen insight with a null name therefore
  // matches, although its `component_content` is present as undefined.
  expect(logEvent.mock.calls).toEqual(expectedCalls);
});

test('clicks report the length and played time of a video, and the number of recipes of a story', () => {
  const [recipe] = recipes;
  logFeedTrailerClick({ component: 'like', recipe, duration: 12, durationPlayed: 3 });
  logFeedTrailerClick({ component: 'share', recipe, duration: 0 });
  logStoryCardClick({
    story: { story_id: 's', name: 'Soups', recommendation_id: 'r', recipes: null },
    index: 2,
  });
  // The mock isn't cleared in this test, so only its own three calls are taken. A duration of 0
  // gives no extra attributes, and null recipes count as 0.
  expect(logEvent.mock.calls.slice(-3).map(([, , attributes]) => attributes)).toMatchObject([
    { component_name: 'feed_trailer_like', extra_attributes: { duration: 12, duration_played: 3 } },
    { component_name: 'feed_trailer_share', extra_attributes: undefined },
    { component_content: 'Soups', recommendation_id: 'r', extra_attributes: { number_recipes: 0 } },
  ]);
});
