/*
 * Checks the help actions' type strings and how the reducer stores requests that overlap, fail or
 * are repeated. Most tests fold a list of actions into a state with the reducer, then compare
 * whole entries, so a leftover value from an earlier request would show up.
 */
import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { helpActionCreators as actions } from './actions';
import { helpReducer } from './reducer';

test('the action types don’t change', () => {
  // Compares the complete set, so a new action needs a row here too.
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    getAboutVideos: 'GET_ABOUT_VIDEOS',
    getAboutVideosSuccess: 'GET_ABOUT_VIDEOS_SUCCESS',
    getAboutVideosFailed: 'GET_ABOUT_VIDEOS_FAILED',
    getTroubleshooting: 'GET_TROUBLESHOOTING',
    getTroubleshootingSuccess: 'GET_TROUBLESHOOTING_SUCCESS',
    getTroubleshootingFailed: 'GET_TROUBLESHOOTING_FAILED',
    getSolutions: 'GET_SOLUTIONS',
    getSolutionsSuccess: 'GET_SOLUTIONS_SUCCESS',
    getSolutionsFailed: 'GET_SOLUTIONS_FAILED',
    getSalesforceDevices: 'GET_SALESFORCE_DEVICES',
    getSalesforceDevicesSuccess: 'GET_SALESFORCE_DEVICES_SUCCESS',
    getSalesforceDevicesFailed: 'GET_SALESFORCE_DEVICES_FAILED',
    saveSalesforceCase: 'SAVE_SALESFORCE_CASE',
    saveSalesforceCaseSuccess: 'SAVE_SALESFORCE_CASE_SUCCESS',
    saveSalesforceCaseFailed: 'SAVE_SALESFORCE_CASE_FAILED',
    getFaq: 'GET_FAQ',
    getFaqSuccess: 'GET_FAQ_SUCCESS',
    getFaqFailed: 'GET_FAQ_FAILED',
    getFaqInstructions: 'GET_FAQ_INSTRUCTIONS',
    getFaqInstructionsSuccess: 'GET_FAQ_INSTRUCTIONS_SUCCESS',
    getFaqInstructionsFailed: 'GET_FAQ_INSTRUCTIONS_FAILED',
    searchHelp: 'SEARCH_HELP',
    searchHelpSuccess: 'SEARCH_HELP_SUCCESS',
    searchHelpFailed: 'SEARCH_HELP_FAILED',
    searchHelpClear: 'SEARCH_HELP_CLEAR',
    clearHelpTexts: 'FORGET_HELP_TEXTS',
  });
});

test('each category keeps its own sections and error, in whatever order responses arrive', () => {
  const error = Errors.ServerError.promiseError;
  // Category 3 is answered before category 2, although it was requested later. The explicit
  // `undefined` at the end makes the reducer start from its initial state; without it, `reduce`
  // would take the first action as the state.
  const state = [
    actions.getTroubleshooting({ deviceCategoryId: '2' }),
    actions.getTroubleshooting({ deviceCategoryId: '3' }),
    actions.getTroubleshooting({}),
    actions.getTroubleshootingSuccess({ 3: [{ title: 'Probes' }] }),
    actions.getTroubleshootingFailed(error, '2'),
  ].reduce(helpReducer, undefined);
  // The key `undefined` is the text that `getCategoryKey` returns without a category, not a
  // missing key. That request got no response, so it is still loading.
  expect(state?.troubleshootingState).toEqual({
    2: { loading: false, error },
    3: { loading: false, data: [{ title: 'Probes' }], error: null },
    undefined: { loading: true, error: null },
  });
});

test('a failure clears an entry’s steps, and the next request clears the failure', () => {
  const failure = { faqId: 'f1', error: Errors.ServerError.promiseError };
  // f1 is loaded first, so that there are steps for the failure to remove. The `null` for f2 must
  // become an empty list.
  const loaded = [
    actions.getFaqInstructionsSuccess({ faqId: 'f1', data: [{ instruction_id: 'i1' }] }),
    actions.getFaqInstructionsSuccess({ faqId: 'f2', data: null }),
  ].reduce(helpReducer, undefined);
  const failed = helpReducer(loaded, actions.getFaqInstructionsFailed(failure));
  // The whole failed payload is stored as the error, including the id, so the actual error is one
  // level deeper. f2 is untouched.
  expect(failed.faqInstructionsById).toEqual({
    f1: { loading: false, error: failure },
    f2: { loading: false, data: [], error: null },
  });
  // Needed in addition to `toEqual`, which treats a property set to undefined like a missing one.
  expect(failed.faqInstructionsById.f1).not.toHaveProperty('data');
  const again = helpReducer(failed, actions.getFaqInstructions({ faqId: 'f1' }));
  // The new request replaces the entry, so neither the failure nor old steps remain while loading.
  expect(again.faqInstructionsById.f1).toEqual({ loading: true, error: null });
});

test('solutions are stored by problem, also for a problem without an id', () => {
  const failure = { troubleshootingId: 't1', error: Errors.ServerError.promiseError };
  // Three problems, each in another phase: one requested, one loaded, one failed. The first has no
  // id and still gets an entry, under a fixed fallback key.
  const state = [
    actions.getSolutions({}),
    actions.getSolutionsSuccess({ troubleshootingId: 't2', data: [{ solution_id: 's1' }] }),
    actions.getSolutionsFailed(failure),
  ].reduce(helpReducer, undefined);
  expect(state?.solutionsById).toEqual({
    '': { loading: true, error: null },
    t1: { loading: false, error: failure },
    t2: { loading: false, data: [{ solution_id: 's1' }], error: null },
  });
});

test('clearing the search leaves no results and no error', () => {
  // Starts from a failed search, since clearing must remove the error as well as the results.
  const failed = helpReducer(undefined, actions.searchHelpFailed(Errors.ServerError.promiseError));
  // An empty list, not missing data: the state looks like that of a search that found nothing.
  expect(helpReducer(failed, actions.searchHelpClear()).searchState).toEqual({
    loading: false,
    data: [],
    error: null,
  });
});
