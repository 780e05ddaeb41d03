/*
 * Dispatches guided cooking actions to a test store and checks the state that results. Each test
 * starts with a store that holds one session, `g`, for the recipe `soup`. The tests cover how
 * requests are kept apart by recipe, what a restart or a closed page clears, and that late updates
 * don't bring back a deleted session.
 */
import { beforeEach, expect, test } from 'vitest';
import { withMeta } from '@/state/access/outcome';
import type { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { guidedCookingActions as actions } from './actions';
import { markAsCompleteLoadingSelector } from './selectors';
import { buildGuidedSession } from './session';

/**
 * Has two timers so that the update test can tell replacing the object from merging into it.
 */
const session = buildGuidedSession({ guidedId: 'g', recipeId: 'soup', timers: { 0: 'a', 2: 'b' } });
const error = { code: 'no', message: 'No' };

let app: ReturnType<typeof startTestStore<typeof slices>>;
const guided = () => app.getState().GuidedCooking;
beforeEach(() => {
  app = startTestStore();
  app.dispatch(actions.setGuidedSession({ guidedId: 'g', guidedSession: session }));
});

test('the type of each action follows from its name', () => {
  // For example, `setGuidedSession` has to have the type `GUIDED_COOKING_SET_GUIDED_SESSION`.
  const misnamed = Object.entries(actions).filter(
    ([name, { type }]) => type !== `GUIDED_COOKING_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`,
  );
  // Has to be adjusted whenever an action is added or removed.
  expect(Object.keys(actions)).toHaveLength(118);
  expect(misnamed.map(([, { type }]) => type)).toEqual(['GUIDED_COOKING_HANDLE_LOOK_AHEAD_LINK_FAILED']);
});

test('closing a page discards its pending scroll request', () => {
  app.dispatch(actions.setForegroundRecipeId('soup'));
  app.dispatch(actions.updateTopLevelValueByKey({ key: 'snapCarouselUpdateRequest', value: 7 }));
  app.dispatch(actions.setForegroundRecipeId(''));
  expect(guided().snapCarouselUpdateRequest).toBeUndefined();
});

test('a restart keeps the recipes and resets what the page showed', () => {
  app.dispatch(actions.setMigrationStatus(true));
  app.dispatch(actions.setGuidedCookingActions({ mc_pc: { command: 'mc_pc' } }));
  app.dispatch(actions.setForegroundRecipeId('soup'));
  app.dispatch(actions.updateTopLevelValueByKey({ key: 'magicStackGuidedId', value: 'g' }));
  app.dispatch(actions.updateTopLevelValueByKey({ key: 'snapCarouselUpdateRequest', value: 2 }));
  // Creates a request state, so that the check after the restart has something to find gone.
  app.dispatch(actions.markAsComplete({ recipeId: 'soup', index: 0 }));

  app.dispatch(actions.resetGuidedCookingPageGlobals());
  // Resetting the page keeps `magicStackGuidedId`; only the restart below empties it.
  expect(guided()).toMatchObject({ CTAButtonText: 'SELECT A COOKER', magicStackGuidedId: 'g' });
  app.dispatch(actions.initGuidedCooking());
  expect(guided()).toMatchObject({ foregroundRecipeId: '', magicStackGuidedId: '', migrationStatus: true });
  expect(guided()).toMatchObject({ guidedSessions: { g: session }, actions: { mc_pc: {} } });
  // Stricter than a comparison with undefined: the key itself has to be gone.
  expect(guided()).not.toHaveProperty('snapCarouselUpdateRequest');
  expect(guided()).not.toHaveProperty('markAsCompleteState');
});

test('an update replaces whole objects of a session, and doesn’t restore an ended session', () => {
  app.dispatch(actions.updateGuidedSession({ guidedId: 'g', data: { timers: { 1: 'c' } } }));
  // Timers 0 and 2 are gone, while the fields that the update didn't name are unchanged.
  expect(guided().guidedSessions.g).toEqual({ ...session, timers: { 1: 'c' } });
  app.dispatch(actions.deleteGuidedSessionSet({ guidedId: 'g' }));
  app.dispatch(actions.updateGuidedSession({ guidedId: 'g', data: { sessionId: '1' } }));
  app.dispatch(
    actions.updateConnectedDevice({ guidedId: 'g', deviceId: 'd', isLinkedToGuidedCooking: true }),
  );
  // Neither update may leave a partial session under the deleted id.
  expect(guided().guidedSessions).toEqual({});
});

test('each recipe has its own request states', () => {
  const isBusy = (target?: object) => markAsCompleteLoadingSelector(app.getState(), target);
  app.dispatch(actions.markAsComplete({ recipeId: 'soup', index: 0 }));
  app.dispatch(actions.markAsComplete({ recipeId: 'stew', index: 0 }));
  app.dispatch(withMeta(actions.markAsCompleteFailed(error), { recipeId: 'stew' }));
  // Soup is still loading, and is found by its guided id although the action named the recipe.
  // Without a target the latest state counts, which is the failure of stew.
  expect([isBusy({ guidedId: 'g' }), isBusy({ recipeId: 'stew' }), isBusy()]).toEqual([true, false, false]);
  expect(guided().markAsCompleteState).toMatchObject({ error });
  // The guided page resets the request's state in the same way.
  app.dispatch(actions.updateTopLevelValueByKey({ key: 'markAsCompleteState', value: undefined }));
  // Clearing the whole key also drops the entries of the single recipes.
  expect(isBusy({ guidedId: 'g' })).toBe(false);
});
