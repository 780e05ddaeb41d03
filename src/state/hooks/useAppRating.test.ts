import { isAvailableAsync, requestReview } from 'expo-store-review';
import { beforeEach, expect, test, vi } from 'vitest';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { logEvent } from '@/platform/analytics';
import { processActionCreators } from '@/state/process/actions';
import { startTestStore } from '@/testing/testStore';
import { handleAppRating } from './useAppRating';

vi.mock('expo-store-review', () => ({ isAvailableAsync: vi.fn(), requestReview: vi.fn() }));
vi.mock('@/platform/analytics', { spy: true });

const DAY = 86_400_000;
const now = Date.UTC(2026, 4, 1);

beforeEach(() => {
  vi.useFakeTimers({ now });
  vi.mocked(isAvailableAsync).mockReset().mockResolvedValue(true);
  vi.mocked(requestReview).mockReset().mockResolvedValue();
  vi.mocked(logEvent).mockClear();
  return () => void vi.useRealTimers();
});

const cook = { 7: { sessionId: '7', deviceId: 'pot' } };
const enough = { cookingSessionStarted: 2, goodRecipeRating: 0, savedRecipe: 1, addedRecipeToCart: 1 };

/** Starts the app for a user who can be asked for a review now, unless the given changes prevent it. */
function openApp({
  user_id = 'Ann',
  installed = 7,
  counts = {},
  last = 60,
  isHeld = false,
  cooks = {},
} = {}) {
  const ratingAttempt = last ? { timestamp: now - last * DAY, attemptCount: 1 } : {};
  return startTestStore({
    families: [processRootSaga],
    state: {
      App: { deviceInfo: { FIRST_INSTALL_TIME: now - installed * DAY, APP_VERSION: '1.2.0' } },
      Auth: { user: { user_id } },
      Process: { uniqueProcesses: cooks },
      AppRating: {
        coreTasksAccomplished: { ...enough, ...counts },
        ratingAttempt,
        shouldIgnoreRating: isHeld,
      },
    },
  });
}

test.each<[string, Parameters<typeof openApp>[0], Parameters<typeof handleAppRating>[0], boolean]>([
  ['after two cooks and two recipes', {}, undefined, true],
  ['for the first time', { last: 0 }, undefined, true],
  ['with one completed task too few', { counts: { savedRecipe: 0 } }, undefined, false],
  ['in the first week', { installed: 6.96 }, undefined, false],
  ['after 59 days', { last: 59 }, undefined, false],
  ['without a user', { user_id: '' }, undefined, false],
  ['while a screen must not be interrupted', { isHeld: true }, undefined, false],
  ['while something is cooking', { cooks: cook }, undefined, false],
  ['when a recipe is done, whatever else is cooking', { cooks: cook }, { ignoreCookingSession: true }, true],
])('decides whether to ask for a review %s', async (_, situation, options, isReviewExpected) => {
  const app = openApp(situation);
  const before = app.getState().AppRating;
  await handleAppRating(options);
  expect(vi.mocked(requestReview).mock.calls).toHaveLength(Number(isReviewExpected));
  if (!isReviewExpected) expect(app.getState().AppRating).toBe(before);
});

test('a cook that has just been closed doesn’t prevent the review prompt', async () => {
  const app = openApp({ cooks: cook });
  app.dispatch(processActionCreators.endCook({ deviceId: 'pot', isFinished: true }));
  await handleAppRating();
  expect(requestReview).toHaveBeenCalledOnce();
});

test.each([
  ['shown', () => undefined, { attempt_count: 2 }],
  ['missing', () => vi.mocked(isAvailableAsync).mockResolvedValue(false), { error: 'rating_not_available' }],
  ['broken', () => vi.mocked(requestReview).mockRejectedValue(new Error('No store')), { error: 'No store' }],
  [
    'broken without an error message',
    () => vi.mocked(requestReview).mockRejectedValue(undefined),
    { error: 'unknown_error' },
  ],
])('a review prompt that is %s counts as an attempt', async (_, prepare, attributes) => {
  prepare();
  const app = openApp();
  await handleAppRating();
  const end = 'error' in attributes ? 'failed' : 'success';
  expect(logEvent).toHaveBeenCalledWith(
    `app_rating.rating_attempt.${end}`,
    expect.objectContaining({ tasks_accomplished: expect.objectContaining(enough), ...attributes }),
  );
  expect(app.getState().AppRating.ratingAttempt).toEqual({
    timestamp: now,
    appVersion: '1.2.0',
    attemptCount: 2,
  });
});
