/*
 * Runs `helpSaga` in a test store against a simulated cloud. `open` prepares both, the tests
 * dispatch actions, and `vi.waitFor` polls the state because responses arrive asynchronously. The
 * cloud's switches delay, replace or fail responses by path, and have to be set before the action
 * whose request they should affect.
 */
import { expect, test, vi } from 'vitest';
import * as analytics from '@/platform/analytics';
import { localeService } from '@/platform/locale';
import { helpActionCreators as actions } from '@/state/help/actions';
import { type HelpSliceState, NO_CATEGORY_ID } from '@/state/help/types';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { categoryIds } from '../../../simulator/services/appliances';
import { helpSaga } from './helpSaga';

const QUILL = categoryIds.thermometer;

/**
 * The category needs a name in the device state, because the saga looks it up there when it logs a
 * search.
 */
async function open() {
  const { cloud, createSession } = await startSignedInCloud();
  const app = startTestStore({
    families: [helpSaga],
    state: {
      Auth: { user: createSession() },
      Device: { categories: { [QUILL]: { category_id: QUILL, name: 'Torvel Quill' } } },
    },
  });
  // A function instead of a value, so that each attempt of `waitFor` reads the current state.
  const slice = (): HelpSliceState => app.getState().Help;
  return { ...app, cloud, slice };
}

test('a slow response for one category has no effect on others', async () => {
  const { cloud, dispatch, slice } = await open();
  const answer = cloud.switches.hold({ path: '/help/sections-faq' });
  dispatch(actions.getFaq({ deviceCategoryId: QUILL }));
  // Makes sure that the held response belongs to the first request. The second request is then
  // answered while the first still waits.
  await vi.waitFor(() => expect(cloud.getRequests('/help/sections-faq')).toHaveLength(1));
  dispatch(actions.getFaq({ deviceCategoryId: NO_CATEGORY_ID }));
  await vi.waitFor(() => expect(slice().faqState.NULL?.data).toBeTruthy());
  answer();
  await vi.waitFor(() => expect(slice().faqState[QUILL]?.data).toBeTruthy());
  const read = (id: string) => slice().faqState[id]?.data?.[0]?.faq?.map(({ faq_id }) => faq_id);
  expect(read(QUILL)).toContain('charge-probe');
  expect(read('NULL')).toContain('away-from-home');
});

test('only the latest search gets a result', async () => {
  const log = vi.spyOn(analytics, 'logEvent');
  const { cloud, dispatch, slice, actions: seen } = await open();
  const releaseFirstResponse = cloud.switches.hold({ path: '/help/search' });
  dispatch(actions.searchHelp({ query: 'lid', indices: ['faq', 'troubleshooting'] }));
  await vi.waitFor(() => expect(cloud.getRequests('/help/search')).toHaveLength(1));
  // The second id has no category in the state, so it adds no name to the logged `filters`.
  const deviceCategoryId = [QUILL, NO_CATEGORY_ID];
  dispatch(actions.searchHelp({ query: 'probe', indices: ['faq'], deviceCategoryId }));
  await vi.waitFor(() => expect(slice().searchState.data).toBeTruthy());
  releaseFirstResponse();
  // This extra round trip gives the released response time to arrive before the checks that it
  // changed nothing.
  await fetch(`${cloud.url}/help`);
  const found = slice().searchState.data?.flatMap(({ hits = [] }) => hits) ?? [];
  expect(found.length).toBeGreaterThan(0);
  // A single entry proves that the abandoned search for "lid" was not logged. Its index would have
  // been "all", since it had two indices.
  expect(log.mock.calls).toEqual([
    [
      'help.search',
      { term: 'probe', index: 'faq', number_of_results: found.length, filters: 'Torvel Quill' },
    ],
  ]);
  expect(seen.filter(actions.searchHelpSuccess.match)).toHaveLength(1);
  // A repeated search shows its earlier results without another request.
  dispatch(actions.searchHelp({ query: 'probe', indices: ['faq'], deviceCategoryId }));
  // No waiting is needed, because the saga does nothing asynchronous for a search that it already
  // knows.
  expect(slice().searchState.data).toBeTruthy();
  // One request for "lid" and one for "probe"; the repetition adds none.
  expect(cloud.getRequests('/help/search')).toHaveLength(2);
});

test('a response without results is a failure, not an empty list', async () => {
  const { cloud, dispatch, slice } = await open();
  cloud.switches.add({ path: '/help/search', body: { success: true } });
  dispatch(actions.searchHelp({ query: 'lid', indices: ['faq'] }));
  await vi.waitFor(() => expect(slice().searchState.error).toMatchObject({ code: 'server-error' }));
});

test('a support case includes where it comes from', async () => {
  vi.spyOn(localeService, 'getCountry').mockReturnValue('CA');
  const { cloud, dispatch, slice } = await open();
  // The action carries only what the user entered. The origin and the region in the stored case
  // come from the saga.
  dispatch(actions.saveSalesforceCase({ reason: 'Culinary', description: 'More soups', phone: undefined }));
  await vi.waitFor(() => expect(slice().salesforceCaseState.data).toEqual({ success: true }));
  expect(cloud.store.records('support cases').all()).toEqual([
    expect.objectContaining({ reason: 'Culinary', origin: 'Torvel Mobile App', region: 'CA' }),
  ]);
});

test('a failed request is reported for the entry that was requested', async () => {
  const { cloud, dispatch, slice } = await open();
  // This one switch fails both requests below, although their paths differ.
  cloud.switches.add({ path: '/help', status: 404 });
  dispatch(actions.getSolutions({ troubleshootingId: 'wifi' }));
  dispatch(actions.getTroubleshooting({ deviceCategoryId: QUILL }));
  await vi.waitFor(() => {
    // The failure is found under the requested id because `answer` passes the payload on to the
    // function that creates the failure action.
    expect(slice().solutionsById.wifi).toMatchObject({ error: { troubleshootingId: 'wifi' } });
    expect(slice().troubleshootingState[QUILL]?.error).toBeTruthy();
  });
});
