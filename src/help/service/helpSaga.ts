/*
 * Connects the help actions to the help service: a request action starts a worker, which ends in a
 * success action, a failure action or, for an abandoned search, none. `answer` gives the workers
 * this common frame. `helpSaga` runs two groups of watchers. The one for help texts is cancelled
 * and started again when the language changes, while the one for searches and support cases keeps
 * running, so that a case on its way is not interrupted. Searches also share a map of earlier
 * results.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { eventChannel } from 'redux-saga';
import { cancel, fork, put, race, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { config } from '@/base/config';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { type FetchApiParams, fetchApi } from '@/cloud/rest/fetchApi';
import { HELP_SERVICE, type HelpApi } from '@/cloud/rest/help';
import type { DataOf } from '@/cloud/rest/operation';
import { i18n } from '@/i18n/i18n';
import { logEvent } from '@/platform/analytics';
import { localeService } from '@/platform/locale';
import { categoriesSelector } from '@/state/device/baseSelectors';
import { helpActionCreators as actions } from '@/state/help/actions';
import { getCategoryKey } from '@/state/help/selectors';
import type { HelpSearch, HelpSearchResultGroup } from '@/state/help/types';

const CASE_ORIGIN = 'Torvel Mobile App';
const MAX_HITS = 20;

type Operations = typeof HelpApi;
/**
 * The arguments that belong to the named operation, so that a call with the wrong ones doesn't
 * compile.
 */
type Params<Name extends keyof Operations> = FetchApiParams<Operations, Name>['functionParams'];

function* fetchHelp<Name extends keyof Operations>(functionName: Name, functionParams?: Params<Name>) {
  return yield* fetchApi({
    ...HELP_SERVICE,
    functionName,
    functionParams,
  });
}

/** Loads a list. Returns an empty list if the response has none, because the service leaves out empty lists. */
function* fetchHelpList<Name extends keyof Operations>(functionName: Name, functionParams?: Params<Name>) {
  const data = yield* fetchHelp(functionName, functionParams);
  return (Array.isArray(data) ? data : []) as DataOf<Operations[Name]>;
}

/** Returns a saga that dispatches the action from `work`, or the action from `fail` after an error. */
const answer = <Payload>(
  work: (payload: Payload) => SagaGenerator<UnknownAction | undefined>,
  fail: (error: PromiseError, payload: Payload) => UnknownAction,
) =>
  function* ({ payload }: { payload: Payload }) {
    // Errors must end here. One that escaped from a worker would also stop the saga that started
    // it, and with it the other watchers. A cancelled worker skips the `catch` block, so it
    // dispatches no failure.
    try {
      const success = yield* work(payload);
      // `work` returns nothing when a search was abandoned. The newer action then decides the
      // state alone.
      if (success) yield* put(success);
    } catch (error) {
      yield* put(fail(getPromiseError(error), payload));
    }
  };

function* logSearch(
  { query, indices, deviceCategoryId }: HelpSearch,
  groups: readonly HelpSearchResultGroup[],
): SagaGenerator<void> {
  const categories = yield* select(categoriesSelector);
  // For example, groups with 3 and 2 hits are logged as 5 results. Ids without a known category
  // are left out of the names, and `filters` stays undefined for a search without categories.
  logEvent('help.search', {
    term: query,
    index: indices.length > 1 ? 'all' : indices[0],
    number_of_results: groups.reduce((sum, { hits = [] }) => sum + hits.length, 0),
    filters: deviceCategoryId
      ?.map((id) => categories[id]?.name)
      .filter(Boolean)
      .join(','),
  });
}

/**
 * Results of all searches since the app was started. A repeated search takes them from here instead of sending a
 * request.
 */
type Found = Map<string, HelpSearchResultGroup[]>;

function* search(found: Found, request: HelpSearch) {
  const { query, indices, deviceCategoryId } = request;
  // The language is part of the key, so that a search after a language change doesn't return the
  // old texts. A search without categories gives a key such as `["en","lid",["faq"],null]`. The
  // order of the ids counts too: the same categories in another order are a new search.
  const key = JSON.stringify([i18n.language, query, indices, deviceCategoryId]);
  const known = found.get(key);
  // Returns before `logSearch`, so a repeated search is not logged again.
  if (known) return actions.searchHelpSuccess(known);
  // The effect that loses the race is cancelled. If `newer` wins, `groups` is undefined.
  const { groups } = yield* race({
    groups: fetchHelp('searchHelp', [query, indices, deviceCategoryId, true, MAX_HITS]),
    // Stop waiting for the results if the user starts another search or closes the search.
    newer: take([actions.searchHelp, actions.searchHelpClear]),
  });
  // Has to come before the array check, which would otherwise report an abandoned search as a
  // server error.
  if (!groups) return;
  // Thrown before the result is stored, so that another try sends a new request.
  if (!Array.isArray(groups)) throw Errors.ServerError;
  found.set(key, groups);
  yield* logSearch(request, groups);
  return actions.searchHelpSuccess(groups);
}

/**
 * The channel needs a function that ends the subscription, which is what `onChange` returns here.
 * `close` calls it.
 */
const watchLanguage = () => eventChannel<string>((emit) => i18n.onChange(() => emit(i18n.language)));

/** Loads the texts of the help service, runs searches and sends support cases. */
export function* helpSaga() {
  // Forked outside the loop, so that a language change doesn't cancel it.
  yield* fork(watchUserRequests);
  const languages = watchLanguage();
  try {
    let reading = yield* fork(watchContentRequests);
    while (true) {
      yield* take(languages);
      // Cancel pending requests, because their texts are in the old language.
      yield* cancel(reading);
      // The new watchers start before the texts are cleared. In the opposite order, a request
      // dispatched in reaction to the clearing would find no watcher and be lost.
      reading = yield* fork(watchContentRequests);
      yield* put(actions.clearHelpTexts());
    }
  } finally {
    // Also runs when the saga is cancelled, and so removes the language listener.
    languages.close();
  }
}

/** Loads the help texts that screens show. */
function* watchContentRequests() {
  // `takeEvery` lets requests run side by side, so loading one category doesn't cancel another
  // that is still pending.
  yield* takeEvery(
    actions.getAboutVideos,
    answer(function* () {
      return actions.getAboutVideosSuccess(yield* fetchHelpList('getHelpSectionsAbout'));
    }, actions.getAboutVideosFailed),
  );
  yield* takeEvery(
    actions.getTroubleshooting,
    answer(
      function* ({ deviceCategoryId }) {
        const sections = yield* fetchHelpList('getHelpSectionsTroubleshooting', [deviceCategoryId]);
        return actions.getTroubleshootingSuccess({ [getCategoryKey(deviceCategoryId)]: sections });
      },
      (error, { deviceCategoryId }) => actions.getTroubleshootingFailed(error, deviceCategoryId),
    ),
  );
  yield* takeEvery(
    actions.getSolutions,
    answer(
      function* ({ troubleshootingId }) {
        const data = yield* fetchHelpList('getTroubleshootingSolutions', [troubleshootingId ?? '']);
        return actions.getSolutionsSuccess({ troubleshootingId, data });
      },
      (error, { troubleshootingId }) => actions.getSolutionsFailed({ troubleshootingId, error }),
    ),
  );
  yield* takeEvery(
    actions.getFaq,
    answer(
      function* ({ deviceCategoryId }) {
        const sections = yield* fetchHelpList('getHelpSectionsFaq', [deviceCategoryId]);
        return actions.getFaqSuccess({ [getCategoryKey(deviceCategoryId)]: sections });
      },
      (error, { deviceCategoryId }) => actions.getFaqFailed(error, deviceCategoryId),
    ),
  );
  yield* takeEvery(
    actions.getFaqInstructions,
    answer(
      function* ({ faqId }) {
        const data = yield* fetchHelpList('getFaqInstructionsSteps', [faqId ?? '']);
        return actions.getFaqInstructionsSuccess({ faqId, data });
      },
      (error, { faqId }) => actions.getFaqInstructionsFailed({ faqId, error }),
    ),
  );
}

/** Handles requests that contain the user's own text: support cases and searches. */
function* watchUserRequests() {
  // Created once per run of this saga. As a language change doesn't restart it, the results of
  // other languages stay available.
  const found: Found = new Map();
  yield* takeEvery(
    actions.getSalesforceDevices,
    answer(function* () {
      return actions.getSalesforceDevicesSuccess(yield* fetchHelpList('getSupportDevices'));
    }, actions.getSalesforceDevicesFailed),
  );
  yield* takeEvery(
    actions.saveSalesforceCase,
    answer(function* (supportCase) {
      const origin = { orgid: config.SUPPORT_ORGANISATION_ID, origin: CASE_ORIGIN };
      // An empty country becomes undefined instead of being sent as an empty region.
      const region = localeService.getCountry() || undefined;
      // The response is not read: a request that ends without an error counts as success. `origin`
      // and `region` come last and replace fields of the same name in the case.
      yield* fetchHelp('createSupportCase', [{ ...supportCase, ...origin, region }]);
      return actions.saveSalesforceCaseSuccess({ success: true });
    }, actions.saveSalesforceCaseFailed),
  );
  // Although `takeEvery` doesn't stop earlier searches, `search` ends itself when it sees a newer
  // one. That also covers `searchHelpClear`, which `takeLatest` on this action would miss.
  yield* takeEvery(
    actions.searchHelp,
    answer((request) => search(found, request), actions.searchHelpFailed),
  );
}
