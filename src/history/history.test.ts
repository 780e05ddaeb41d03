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
const state = { session_id: 1, cooking_time: 60, notification: 'secret' };

test.each<[string, PostHistoryPayload, object]>([
  [
    'a cooker cook has its settings, under what was added to them',
    { type: 1, modelNumber: COOKER, data: { state, session_id: 2, cooking_key: 'beef,stew' } },
    { type: 1, model_number: COOKER, cooking_key: 'beef,stew', data: { session_id: 2, cooking_time: 60 } },
  ],
  [
    'a guided cook keeps none of them',
    { type: 3, modelNumber: COOKER, data: { state, name: 'Stew' } },
    { type: 3, model_number: COOKER, data: { name: 'Stew' } },
  ],
  [
    'a start may name its category by number',
    { type: 0, modelNumber: 'TV12-1-HUB', data: { cooking_category: 4 } },
    { type: 4, model_number: 'TV12-1-HUB', data: {} },
  ],
  [
    'or by name, which stays',
    { data: { type: 'FAVORITE' } },
    { type: 1, model_number: '', data: { type: 'FAVORITE' } },
  ],
  ['and without any it was set up by hand', { data: {} }, { type: 2, model_number: '', data: {} }],
])('%s', (_, payload, body) => {
  expect(JSON.parse(JSON.stringify(makeCookingHistoryBody(payload)))).toEqual(body);
});

test('each cook hears of its own entry, and entries can go again', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const {
    dispatch,
    actions: seen,
    getState,
  } = startTestStore({
    families: [historySaga],
    state: { Auth: { user: createSession() } },
  });
  cloud.switches.add({
    path: '/users/cooking-history',
    status: 400,
    code: 'Full',
    message: 'No room',
    times: 1,
  });
  for (const session_id of ['beef', 'pork']) dispatch(actions.postHistory({ data: { session_id } }));
  const outcomes = () => seen.filter(({ type }) => String(type).startsWith('POST_HISTORY_'));
  await vi.waitFor(() => expect(outcomes()).toHaveLength(2));
  // Either may reach the service first, and the first is refused.
  const [entry] = historyOf(cloud).all();
  const [kept, refused] = JSON.stringify(entry).includes('beef') ? ['beef', 'pork'] : ['pork', 'beef'];
  expect(outcomes()).toContainEqual({
    type: 'POST_HISTORY_FAILED',
    payload: 'No room',
    meta: { sessionId: refused },
  });
  expect(outcomes()).toContainEqual({
    type: 'POST_HISTORY_SUCCESS',
    payload: undefined,
    meta: { sessionId: kept },
  });
  expect(getState().AppRating.coreTasksAccomplished.cookingSessionStarted).toBe(2);

  dispatch(actions.deleteHistory(entry?.cooking_history_id ?? ''));
  await vi.waitFor(() => expect(historyOf(cloud).all()).toEqual([]));
  expect(getState().History.deletedIds).toEqual([entry?.cooking_history_id]);

  // Another phone has deleted it.
  dispatch(actions.deleteHistory('gone'));
  await vi.waitFor(() =>
    expect(seen.filter(({ type }) => type === actions.deleteHistorySuccess.type)).toHaveLength(2),
  );
  expect(getState().History.deletedIds).toEqual([entry?.cooking_history_id, 'gone']);
  expect(toasts.getShown()).toBeUndefined();

  // What is refused is in the list again, and the person hears of it.
  cloud.switches.add({ path: '/users/cooking-history', status: 400, code: 'Busy', message: 'Not now' });
  dispatch(actions.deleteHistory('kept'));
  await vi.waitFor(() => expect(getState().History.error).toBe('Not now'));
  expect(getState().History.deletedIds).toEqual([entry?.cooking_history_id, 'gone']);
  expect(toasts.getShown()?.text1).toBe("Your cook wasn't deleted");
});

test('a cook comes into the history once, whatever got lost, also when the app was closed meanwhile', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const open = (History: Partial<RootState['History']> = {}) =>
    startTestStore({ families: [historySaga], state: { Auth: { user: createSession() }, History } });
  const isEmpty = ({ getState }: ReturnType<typeof open>) =>
    vi.waitFor(() => expect(getState().History.unsent).toEqual({}));
  const kept = () => historyOf(cloud).all();

  // Of one cook only the answer was lost, of another the request, too, and one was kept by a service that then failed.
  const app = open();
  const faults = {
    lose: { silence: 'lose' },
    drop: { silence: 'drop' },
    fail: { silence: 'lose', status: 500 },
  } as const;
  for (const [session_id, fault] of Object.entries(faults)) {
    cloud.switches.add({ path: '/users/cooking-history', ...fault, times: 1 });
    app.dispatch(actions.postHistory({ data: { session_id } }));
    await isEmpty(app);
  }
  // The token had run out, and there was no new one yet.
  const before = cloud.seen('/users/cooking-history').length;
  app.dispatch(authActionCreators.setUser({ token: 'old' }));
  app.dispatch(actions.postHistory({ data: { session_id: 'token' } }));
  await vi.waitUntil(() => cloud.seen('/users/cooking-history').length === before + 4);
  app.dispatch(authActionCreators.setUser(createSession()));
  await isEmpty(app);
  const ids = [...Object.keys(faults), 'token'];
  expect(kept()).toMatchObject(ids.map((session_id) => ({ data: { session_id } })));

  cloud.switches.add({ path: '/users', silence: 'drop' });
  const asked = cloud.seen('/users').length;
  app.dispatch(actions.postHistory({ data: { session_id: 'garden' } }));
  await vi.waitUntil(() => cloud.seen('/users').length > asked);
  app.stop();
  cloud.switches.clear();
  const again = open({ unsent: app.getState().History.unsent });
  again.dispatch(actions.postUnsentHistory());
  await isEmpty(again);
  expect(kept()).toHaveLength(5);
});

test('what one person can cook again doesn’t reach the next one', async () => {
  const { createSession } = await startSignedInCloud();
  const signedIn = createSession();
  const { dispatch, getState } = startTestStore({
    families: [historySaga],
    state: { Auth: { user: signedIn } },
  });
  dispatch(actions.getCookAgain({ modelNumber: COOKER }));
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser({ ...signedIn, user_id: 'ben' }));
  dispatch(actions.getCookAgain({ modelNumber: 'TV11' }));
  await vi.waitFor(() => expect(getState().History.cookAgainResult).toHaveProperty('TV11'));
  expect(getState().History.cookAgainResult).toEqual({ TV11: [] });
});
