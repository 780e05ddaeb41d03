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
type Params<Name extends keyof Operations> = FetchApiParams<Operations, Name>['functionParams'];

function* ask<Name extends keyof Operations>(functionName: Name, functionParams?: Params<Name>) {
  return yield* fetchApi({
    ...HELP_SERVICE,
    functionName,
    functionParams,
  });
}

/** The service leaves an empty list out of its answer. */
function* askForList<Name extends keyof Operations>(functionName: Name, functionParams?: Params<Name>) {
  const data = yield* ask(functionName, functionParams);
  return (Array.isArray(data) ? data : []) as DataOf<Operations[Name]>;
}

/** Gives the worker that puts what `work` makes of an action, or `fail` of what went wrong. */
const answer = <Payload>(
  work: (payload: Payload) => SagaGenerator<UnknownAction | undefined>,
  fail: (error: PromiseError, payload: Payload) => UnknownAction,
) =>
  function* ({ payload }: { payload: Payload }) {
    try {
      const success = yield* work(payload);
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

/** What was found in this run, so that going back to an earlier search asks for nothing. */
type Found = Map<string, HelpSearchResultGroup[]>;

function* search(found: Found, wanted: HelpSearch) {
  const { query, indices, deviceCategoryId } = wanted;
  const key = JSON.stringify([i18n.language, query, indices, deviceCategoryId]);
  const known = found.get(key);
  if (known) return actions.searchHelpSuccess(known);
  const { groups } = yield* race({
    groups: ask('searchHelp', [query, indices, deviceCategoryId, true, MAX_HITS]),
    // Nobody waits for this answer any more.
    newer: take([actions.searchHelp, actions.searchHelpClear]),
  });
  if (!groups) return;
  if (!Array.isArray(groups)) throw Errors.ServerError;
  found.set(key, groups);
  yield* logSearch(wanted, groups);
  return actions.searchHelpSuccess(groups);
}

const watchLanguage = () => eventChannel<string>((emit) => i18n.onChange(() => emit(i18n.language)));

/** What the help service knows, and the cases that are written to the support. */
export function* helpSaga() {
  yield* fork(answerPerson);
  const languages = watchLanguage();
  try {
    let reading = yield* fork(answerReader);
    while (true) {
      yield* take(languages);
      // What is on its way is in the old language too.
      yield* cancel(reading);
      reading = yield* fork(answerReader);
      yield* put(actions.forgetTexts());
    }
  } finally {
    languages.close();
  }
}

/** Brings the texts that screens show. */
function* answerReader() {
  yield* takeEvery(
    actions.getAboutVideos,
    answer(function* () {
      return actions.getAboutVideosSuccess(yield* askForList('getHelpSectionsAbout'));
    }, actions.getAboutVideosFailed),
  );
  yield* takeEvery(
    actions.getTroubleshooting,
    answer(
      function* ({ deviceCategoryId }) {
        const sections = yield* askForList('getHelpSectionsTroubleshooting', [deviceCategoryId]);
        return actions.getTroubleshootingSuccess({ [getCategoryKey(deviceCategoryId)]: sections });
      },
      (error, { deviceCategoryId }) => actions.getTroubleshootingFailed(error, deviceCategoryId),
    ),
  );
  yield* takeEvery(
    actions.getSolutions,
    answer(
      function* ({ troubleshootingId }) {
        const data = yield* askForList('getTroubleshootingSolutions', [troubleshootingId ?? '']);
        return actions.getSolutionsSuccess({ troubleshootingId, data });
      },
      (error, { troubleshootingId }) => actions.getSolutionsFailed({ troubleshootingId, error }),
    ),
  );
  yield* takeEvery(
    actions.getFaq,
    answer(
      function* ({ deviceCategoryId }) {
        const sections = yield* askForList('getHelpSectionsFaq', [deviceCategoryId]);
        return actions.getFaqSuccess({ [getCategoryKey(deviceCategoryId)]: sections });
      },
      (error, { deviceCategoryId }) => actions.getFaqFailed(error, deviceCategoryId),
    ),
  );
  yield* takeEvery(
    actions.getFaqInstructions,
    answer(
      function* ({ faqId }) {
        const data = yield* askForList('getFaqInstructionsSteps', [faqId ?? '']);
        return actions.getFaqInstructionsSuccess({ faqId, data });
      },
      (error, { faqId }) => actions.getFaqInstructionsFailed({ faqId, error }),
    ),
  );
}

/** Serves what somebody writes: to the support, or into the search. */
function* answerPerson() {
  const found: Found = new Map();
  yield* takeEvery(
    actions.getSalesforceDevices,
    answer(function* () {
      return actions.getSalesforceDevicesSuccess(yield* askForList('getSupportDevices'));
    }, actions.getSalesforceDevicesFailed),
  );
  yield* takeEvery(
    actions.saveSalesforceCase,
    answer(function* (supportCase) {
      const origin = { orgid: config.SUPPORT_ORGANISATION_ID, origin: CASE_ORIGIN };
      const region = localeService.getCountry() || undefined;
      yield* ask('createSupportCase', [{ ...supportCase, ...origin, region }]);
      return actions.saveSalesforceCaseSuccess({ success: true });
    }, actions.saveSalesforceCaseFailed),
  );
  yield* takeEvery(
    actions.searchHelp,
    answer((wanted) => search(found, wanted), actions.searchHelpFailed),
  );
}
