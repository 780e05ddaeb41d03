/*
 * Checks which analytics calls the story events produce and what is handed over when a recipe's
 * page opens. The analytics module is replaced by one spy that receives every kind of call, so a
 * test can compare kind, content and order in a single list.
 */
import { expect, test, vi } from 'vitest';
import {
  createNavigateToOverviewPayload,
  createStoryAnalyticLoggers,
  type VisibleStory,
} from './storyEvents';
import type { StoryRecipe, StoryRecord } from './types';

/**
 * The mock factory reads this spy when the analytics module is first loaded, which happens during
 * the imports. A plain constant would not be initialised by then, so it is hoisted as well.
 */
const logSpy = vi.hoisted(() => vi.fn());
vi.mock('@/platform/analytics', () => ({
  // Clicks and impressions get their kind as an extra first argument, while logEvent passes its
  // arguments on unchanged.
  logClick: (screen: string, parameters: object) => logSpy('click', screen, parameters),
  logImpression: (screen: string, parameters: object) => logSpy('impression', screen, parameters),
  logEvent: logSpy,
}));

const recipes = ['soup', 'stew', 'roast'].map((id) => ({ recipe_id: id, name: `A ${id}` }) as StoryRecipe);
const story: StoryRecord = { story_id: 's', name: 'Sunday', recommendation_id: 'r', recipes };
// Use a copy of the story's recipe: a like replaces the object, and the recipe must still be found in its story.
const recipe = { ...recipes[2], device_used: 'TV11' } as StoryRecipe;
/**
 * The 3.1 seconds are just above the limit of three, so this view counts as viewed unless a test
 * overrides it.
 */
const view: VisibleStory = { story, recipe, duration: 20, durationPlayed: 3.1 };

const getLoggedEvents = (event: keyof ReturnType<typeof createStoryAnalyticLoggers>, storyView = view) => {
  // Drops the calls of earlier events, so that the result holds those of this event alone.
  logSpy.mockClear();
  createStoryAnalyticLoggers(storyView)[event]();
  return logSpy.mock.calls;
};
const times = { duration: 20, duration_played: 3.1 };
const viewed = [
  'video.viewed',
  expect.objectContaining({ id: 'roast', section_content: 'Sunday', ...times }),
];

test.each([
  ['back', 'click', 'story_navigation', { navigation: 'back' }],
  ['forward', 'click', 'story_navigation', { navigation: 'forward' }],
  ['exit', 'click', 'story_navigation', { navigation: 'exit' }],
  ['like', 'click', 'story_like', {}],
  ['share', 'click', 'story_share', {}],
  ['impression', 'impression', 'story', {}],
] as const)(
  '"%s" is logged with the position of the recipe in its story',
  (event, kind, component, extra) => {
    // Compares the complete list, so an additional call would fail too. Leaving logs the click
    // first and then the view, as 3.1 seconds were played.
    expect(getLoggedEvents(event)).toEqual([
      [
        kind,
        'HomeMain',
        {
          component_name: component,
          component_content: 'A roast',
          component_content_id: 'roast',
          component_index: 2,
          section_name: 'stories',
          section_content: 'Sunday',
          recommendation_id: 'r',
          feature_code: 'homepage_feed',
          extra_attributes: { ...times, ...extra },
        },
      ],
      ...(event === 'exit' ? [viewed] : []),
    ]);
  },
);

test('a video counts as viewed after more than three seconds', () => {
  expect(getLoggedEvents('viewed')).toEqual([viewed]);
  // Exactly three seconds is not enough.
  expect(getLoggedEvents('viewed', { ...view, durationPlayed: 3 })).toEqual([]);
  // Without a played time, leaving logs the click but no view.
  expect(getLoggedEvents('exit', { story, recipe })).toHaveLength(1);
});

test('a recipe without a story opens with an empty section name', () => {
  // With no story to search, the position is -1, while the recipe's own details are still passed
  // on.
  expect(createNavigateToOverviewPayload({ recipe })).toMatchObject({
    sectionContent: '',
    componentIndex: -1,
    recipeId: 'roast',
    recipeDeviceUsed: 'TV11',
  });
});
