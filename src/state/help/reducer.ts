/*
 * Stores the progress and results of all help requests. Videos, support devices, the support case
 * and the search have one request state each, while sections, solutions and FAQ instructions have
 * one entry per category or id. Each keyed case replaces its entry as a whole, so loading, data
 * and error can't be left over from different requests. Categories go through `getCategoryKey` for
 * requests and failures, so both find the same entry.
 */
import { type ActionReducerMapBuilder, createReducer } from '@reduxjs/toolkit';
import { addRequestCases, promiseReducer } from '@/state/access/promiseState';
import { helpActionCreators as actions } from './actions';
import { getCategoryKey } from './selectors';
import type { HelpSliceState } from './types';

/**
 * A missing key in the keyed records means that nothing was requested yet. Clearing the texts
 * returns to these values for all but support data and the search.
 */
const initialState: HelpSliceState = {
  aboutVideosState: {},
  troubleshootingState: {},
  faqState: {},
  salesforceDevicesState: {},
  salesforceCaseState: {},
  searchState: {},
  solutionsById: {},
  faqInstructionsById: {},
};

/**
 * Registers the three cases for one of the two states keyed by category. Redux Toolkit throws if
 * an action type gets a second case, so each set of creators can be added only once.
 */
function addCategoryCases(
  builder: ActionReducerMapBuilder<HelpSliceState>,
  name: 'troubleshootingState' | 'faqState',
  creators: {
    loading: typeof actions.getFaq | typeof actions.getTroubleshooting;
    success: typeof actions.getFaqSuccess | typeof actions.getTroubleshootingSuccess;
    failed: typeof actions.getFaqFailed | typeof actions.getTroubleshootingFailed;
  },
): void {
  builder
    .addCase(creators.loading, (state, { payload }) => {
      // Drops sections loaded earlier, so a reload shows no old data.
      state[name][getCategoryKey(payload.deviceCategoryId)] = { loading: true, error: null };
    })
    .addCase(creators.success, (state, { payload }) => {
      // The keys come from the payload, not from the request. A requested category must be among
      // them, even with an empty list, or its entry goes on loading.
      for (const [key, data] of Object.entries(payload)) {
        state[name][key] = { loading: false, data, error: null };
      }
    })
    .addCase(creators.failed, (state, { payload: error, meta }) => {
      // The payload is the error itself here, unlike in the failures for solutions and FAQ
      // instructions.
      state[name][getCategoryKey(meta.deviceCategoryId)] = { loading: false, error };
    });
}

/**
 * Clearing the search reuses the success case with an empty list. Clearing the texts returns a new
 * state instead of changing the draft; Immer allows either, but not both in one case.
 */
export const helpReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.getSolutions, (state, { payload }) => {
      state.solutionsById[payload.troubleshootingId ?? ''] = { loading: true, error: null };
    })
    .addCase(actions.getSolutionsSuccess, (state, { payload }) => {
      const { troubleshootingId = '', data } = payload;
      // A response without data counts as loaded and empty, so readers can tell it from an entry
      // that is still loading.
      state.solutionsById[troubleshootingId] = { loading: false, data: data ?? [], error: null };
    })
    .addCase(actions.getSolutionsFailed, (state, { payload }) => {
      // Keeps the payload with its id, so the error's details are in `error.error`.
      state.solutionsById[payload.troubleshootingId ?? ''] = { loading: false, error: payload };
    })
    .addCase(actions.getFaqInstructions, (state, { payload }) => {
      state.faqInstructionsById[payload.faqId ?? ''] = { loading: true, error: null };
    })
    .addCase(actions.getFaqInstructionsSuccess, (state, { payload: { faqId = '', data } }) => {
      // The same rules as for solutions, with the FAQ entry's id as key.
      state.faqInstructionsById[faqId] = { loading: false, data: data ?? [], error: null };
    })
    .addCase(actions.getFaqInstructionsFailed, (state, { payload }) => {
      state.faqInstructionsById[payload.faqId ?? ''] = { loading: false, error: payload };
    })
    .addCase(actions.searchHelpClear, (state, action) =>
      promiseReducer(state, { ...action, payload: [] }, 'searchState', 'success'),
    )
    .addCase(actions.clearHelpTexts, ({ salesforceDevicesState, salesforceCaseState, searchState }) => ({
      ...initialState,
      salesforceDevicesState,
      salesforceCaseState,
      searchState,
    }));
  addRequestCases(builder, 'aboutVideosState', {
    loading: actions.getAboutVideos,
    success: actions.getAboutVideosSuccess,
    failed: actions.getAboutVideosFailed,
  });
  // Both calls differ only in the state's name and the creators, so a change in `addCategoryCases`
  // affects troubleshooting and FAQ alike.
  addCategoryCases(builder, 'troubleshootingState', {
    loading: actions.getTroubleshooting,
    success: actions.getTroubleshootingSuccess,
    failed: actions.getTroubleshootingFailed,
  });
  addCategoryCases(builder, 'faqState', {
    loading: actions.getFaq,
    success: actions.getFaqSuccess,
    failed: actions.getFaqFailed,
  });
  addRequestCases(builder, 'salesforceDevicesState', {
    loading: actions.getSalesforceDevices,
    success: actions.getSalesforceDevicesSuccess,
    failed: actions.getSalesforceDevicesFailed,
  });
  addRequestCases(builder, 'salesforceCaseState', {
    loading: actions.saveSalesforceCase,
    success: actions.saveSalesforceCaseSuccess,
    failed: actions.saveSalesforceCaseFailed,
  });
  // One state for all searches: it isn't keyed by query, and `searchHelpClear` writes to it too.
  addRequestCases(builder, 'searchState', {
    loading: actions.searchHelp,
    success: actions.searchHelpSuccess,
    failed: actions.searchHelpFailed,
  });
});
