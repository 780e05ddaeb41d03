/*
 * Checks how started cooks become saved history records: first the request body alone, then the
 * whole path through `historySaga` against a simulated cloud. A test store runs the saga for a
 * signed-in user, `cloud.switches` makes chosen paths refuse or stay silent, and
 * `historyOf(cloud)` shows what the service really holds. Because the saga works asynchronously,
 * the tests dispatch an action and then wait for the state or outcome that it leads to. A fault
 * has to be switched on before the action that should meet it.
 */
import { expect, test, vi } from 'vitest';
import { authActionCreators } from '@/state/auth/actions';
import { historyActionCreators as actions } from '@/state/history/actions';
import type { PostHistoryPayload } from '@/state/history/types';
import type { RootState } from '@/state/slices';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { historyOf } from '../../simulator/services/userActivity';
import { makeCookingHistoryBody } from './cookingHistoryBody';
import { historySaga } from './historySaga';

const COOKER = 'TP21-6-WIFI';
/**
 * Settings of a cooker. In the first case below, `session_id` 1 gives way to the 2 that is added
 * next to `state`, `cooking_time` is kept, and `notification` must not reach the body.
 */
const state = { session_id: 1, cooking_time: 60, notification: 'secret' };

test.each<[string, PostHistoryPayload, object]>([
  [
    'a cook on a cooker is saved with its settings, which added fields override',
    { type: 1, modelNumber: COOKER, data: { state, session_id: 2, cooking_key: 'beef,stew' } },
    { type: 1, model_number: COOKER, cooking_key: 'beef,stew', data: { session_id: 2, cooking_time: 60 } },
  ],
  [
    'a guided cook is saved without settings',
    { type: 3, modelNumber: COOKER, data: { state, name: 'Stew' } },
    { type: 3, model_number: COOKER, data: { name: 'Stew' } },
  ],
  [
    'the category of a cook can be given as a number',
    { type: 0, modelNumber: 'TV12-1-HUB', data: { cooking_category: 4 } },
    { type: 4, model_number: 'TV12-1-HUB', data: {} },
  ],
  [
    'a category that is given as a name stays in the data',
    { data: { type: 'FAVORITE' } },
    { type: 1, model_number: '', data: { type: 'FAVORITE' } },
  ],
  ['a cook without a category counts as manual', { data: {} }, { type: 2, model_number: '', data: {} }],
])('%s', (_, payload, body) => {
  // The round trip through JSON compares what would be sent, so properties that are undefined
  // don't count.
  expect(JSON.parse(JSON.stringify(makeCookingHistoryBody(payload)))).toEqual(body);
});

test('each cook gets the outcome of saving its own record, and records can be deleted', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const {
    dispatch,
    actions: seen,
    getState,
  } = startTestStore({
    families: [historySaga],
    state: { Auth: { user: createSession() } },
  });
  // With `times: 1`, one of the two posts is refused and the other is saved. A 400 ends the post
  // with a failure instead of being retried.
  cloud.switches.add({
    path: '/users/cooking-history',
    status: 400,
    code: 'Full',
    message: 'No room',
    times: 1,
  });
  // Both posts run at the same time, so only the session ID in `meta` tells which outcome belongs
  // to which cook.
  for (const session_id of ['beef', 'pork']) dispatch(actions.postHistory({ data: { session_id } }));
  const outcomes = () => seen.filter(({ type }) => String(type).startsWith('POST_HISTORY_'));
  await vi.waitFor(() => expect(outcomes()).toHaveLength(2));
  // The requests may arrive in either order, and the service refuses the first one.
  const [entry] = historyOf(cloud).all();
  // Searches the whole saved record for the ID, so the test doesn't depend on where the service
  // keeps it.
  const [savedId, refusedId] = JSON.stringify(entry).includes('beef') ? ['beef', 'pork'] : ['pork', 'beef'];
  expect(outcomes()).toContainEqual({
    type: 'POST_HISTORY_FAILED',
    payload: 'No room',
    meta: { sessionId: refusedId },
  });
  expect(outcomes()).toContainEqual({
    type: 'POST_HISTORY_SUCCESS',
    payload: undefined,
    meta: { sessionId: savedId },
  });
  // Counts 2 although one post was refused, because the saga reports the started cook before it
  // tries to save it.
  expect(getState().AppRating.coreTasksAccomplished.cookingSessionStarted).toBe(2);

  dispatch(actions.deleteHistory(entry?.cooking_history_id ?? ''));
  await vi.waitFor(() => expect(historyOf(cloud).all()).toEqual([]));
  // The ID stays in `deletedIds` after the success, too.
  expect(getState().History.deletedIds).toEqual([entry?.cooking_history_id]);

  // Delete a record that another phone has already deleted.
  dispatch(actions.deleteHistory('gone'));
  // The second success belongs to 'gone': the saga treats a record that isn't found as deleted.
  // Hence there is no toast below.
  await vi.waitFor(() =>
    expect(seen.filter(({ type }) => type === actions.deleteHistorySuccess.type)).toHaveLength(2),
  );
  expect(getState().History.deletedIds).toEqual([entry?.cooking_history_id, 'gone']);
  expect(toasts.getShown()).toBeUndefined();

  // If the service refuses a deletion, the record returns to the list and the user gets an error message.
  cloud.switches.add({ path: '/users/cooking-history', status: 400, code: 'Busy', message: 'Not now' });
  dispatch(actions.deleteHistory('kept'));
  await vi.waitFor(() => expect(getState().History.error).toBe('Not now'));
  // Only 'kept' leaves the list again. The failure carries its ID, so earlier deletions stay
  // hidden.
  expect(getState().History.deletedIds).toEqual([entry?.cooking_history_id, 'gone']);
  expect(toasts.getShown()?.text1).toBe("Couldn't delete your cook");
});

// The saga retries a post until it is delivered. After a failed attempt it first asks whether the
// session already has a record, because sending it again could add a second one.
test('each cook is recorded once, despite lost requests and responses or a restart of the app', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const open = (History: Partial<RootState['History']> = {}) =>
    startTestStore({ families: [historySaga], state: { Auth: { user: createSession() }, History } });
  // `unsent` holds the cooks that have no outcome yet, so an empty object means that all posts are
  // finished.
  const waitUntilSent = ({ getState }: ReturnType<typeof open>) =>
    vi.waitFor(() => expect(getState().History.unsent).toEqual({}));
  const listSavedCooks = () => historyOf(cloud).all();

  // In the first case only the response is lost, in the second the request, too. In the third the service saves the
  // cook, but then reports an error.
  const app = open();
  const faults = {
    lose: { silence: 'lose' },
    drop: { silence: 'drop' },
    fail: { silence: 'lose', status: 500 },
  } as const;
  // Posts one cook at a time, so that each fault, which works once, hits the cook that is named
  // after it.
  for (const [session_id, fault] of Object.entries(faults)) {
    cloud.switches.add({ path: '/users/cooking-history', ...fault, times: 1 });
    app.dispatch(actions.postHistory({ data: { session_id } }));
    await waitUntilSent(app);
  }
  // Simulate an expired access token while no new token is available.
  const before = cloud.getRequests('/users/cooking-history').length;
  app.dispatch(authActionCreators.setUser({ token: 'old' }));
  app.dispatch(actions.postHistory({ data: { session_id: 'token' } }));
  // Waits for four more requests before a valid session returns, so the cook has to survive
  // several attempts in vain.
  await vi.waitUntil(() => cloud.getRequests('/users/cooking-history').length === before + 4);
  app.dispatch(authActionCreators.setUser(createSession()));
  await waitUntilSent(app);
  const ids = [...Object.keys(faults), 'token'];
  // `toMatchObject` also compares the length of arrays. Four IDs must give exactly four records in
  // this order, and a duplicate would fail here.
  expect(listSavedCooks()).toMatchObject(ids.map((session_id) => ({ data: { session_id } })));

  // Without `times`, the fault lasts until `clear()`, so 'garden' can't be saved before the first
  // app stops.
  cloud.switches.add({ path: '/users', silence: 'drop' });
  const requestCount = cloud.getRequests('/users').length;
  app.dispatch(actions.postHistory({ data: { session_id: 'garden' } }));
  // Makes sure that the cook was tried at least once before the app stops.
  await vi.waitUntil(() => cloud.getRequests('/users').length > requestCount);
  app.stop();
  cloud.switches.clear();
  // Carries over only the unsent cooks, as a restart would. `postUnsentHistory` marks them as
  // repeated, so the saga looks for an existing record before its first post.
  const restartedApp = open({ unsent: app.getState().History.unsent });
  restartedApp.dispatch(actions.postUnsentHistory());
  await waitUntilSent(restartedApp);
  // The four cooks from above and 'garden', each once.
  expect(listSavedCooks()).toHaveLength(5);
});

test('a user’s cooks to repeat aren’t shown to the next user', async () => {
  const { createSession } = await startSignedInCloud();
  const signedIn = createSession();
  const { dispatch, getState } = startTestStore({
    families: [historySaga],
    state: { Auth: { user: signedIn } },
  });
  dispatch(actions.getCookAgain({ modelNumber: COOKER }));
  // The user changes before the first response can arrive. The saga compares the user ID from the
  // start of the request with the current one and drops the cooks if they differ.
  dispatch(authActionCreators.signOutUserSuccess());
  // Keeps the rest of the session and changes only the user ID.
  dispatch(authActionCreators.setUser({ ...signedIn, user_id: 'ben' }));
  dispatch(actions.getCookAgain({ modelNumber: 'TV11' }));
  await vi.waitFor(() => expect(getState().History.cookAgainResult).toHaveProperty('TV11'));
  // Checks the whole object, so a late result for `COOKER` would fail the test.
  expect(getState().History.cookAgainResult).toEqual({ TV11: [] });
});
