import { expect, test, vi } from 'vitest';
import { createNavigateToOverviewPayload, createStoryAnalyticLoggers, type StoryView } from './storyEvents';
import type { StoryRecipe, StoryRecord } from './types';

const told = vi.hoisted(() => vi.fn());
vi.mock('@/platform/analytics', () => ({
  logClick: (screen: string, parameters: object) => told('click', screen, parameters),
  logImpression: (screen: string, parameters: object) => told('impression', screen, parameters),
  logEvent: told,
}));

const recipes = ['soup', 'stew', 'roast'].map((id) => ({ recipe_id: id, name: `A ${id}` }) as StoryRecipe);
const story: StoryRecord = { story_id: 's', name: 'Sunday', recommendation_id: 'r', recipes };
// A like has made it anew.
const recipe = { ...recipes[2], device_used: 'TV11' } as StoryRecipe;
const view: StoryView = { story, recipe, duration: 20, durationPlayed: 3.1 };

const tell = (event: keyof ReturnType<typeof createStoryAnalyticLoggers>, of = view) => {
  told.mockClear();
  createStoryAnalyticLoggers(of)[event]();
  return told.mock.calls;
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
  '"%s" is told with the place of the recipe among all of its story',
  (event, kind, component, extra) => {
    expect(tell(event)).toEqual([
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

test('a film counts as viewed after more than three seconds', () => {
  expect(tell('viewed')).toEqual([viewed]);
  expect(tell('viewed', { ...view, durationPlayed: 3 })).toEqual([]);
  expect(tell('exit', { story, recipe })).toHaveLength(1);
});

test('a recipe without a story of its own opens with empty texts', () => {
  expect(createNavigateToOverviewPayload({ recipe })).toMatchObject({
    sectionContent: '',
    componentIndex: -1,
    recipeId: 'roast',
    recipeDeviceUsed: 'TV11',
  });
});
