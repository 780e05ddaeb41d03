import type { UnknownAction } from '@reduxjs/toolkit';
import {
  all,
  call,
  cancelled,
  delay,
  put,
  race,
  type SagaGenerator,
  select,
  spawn,
  take,
  takeEvery,
  takeLatest,
} from 'typed-redux-saga';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { randomNumber } from '@/base/randomIds';
import { CALCULATOR_SERVICE } from '@/cloud/rest/calculator';
import { CalculatorTypeCalculatorTypeEnum, CalculatorTypeTypeEnum } from '@/cloud/rest/calculatorEnums';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { lastCategory } from '@/cooking/presets/lastCategory';
import { foodSectionKeys } from '@/cooking/presets/sections';
import { type OutcomeMeta, takeOutcome, withMeta } from '@/state/access/outcome';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import { calculatorNodesByPathSelector, calculatorTypeDataSelector } from '@/state/calculator/selectors';
import { loadKeptPresets, loadPresetsFile } from './presetsFile';

type Payload<Name extends keyof typeof actions> = Parameters<(typeof actions)[Name]>[0];

/** How deep a page of a tree goes. */
const PAGE_LEVELS = 5;
/** Appliances that don't say their firmware get the presets that suit all. */
const OLDEST_FIRMWARE = '0.9.0';
const HITS = 15;
/** Nobody waits longer for a cloud that hardly answers when the phone has presets of its own. */
const PATIENCE_MS = 3000;
/** The cooker's tree has titles only. */
const FOOD_SECTION_NAMES = ['Category', 'Sub Category', 'Type', 'Cut'];

function* selectType(deviceCategoryId: string) {
  const types = yield* select(calculatorTypeDataSelector);
  return types?.[deviceCategoryId];
}

function* loadType({ deviceCategoryId, firmwareVersion }: Payload<'getCalculatorType'>) {
  const appVersion = yield* select(({ App }) => App.deviceInfo.APP_VERSION);
  const types = yield* fetchApi({
    ...CALCULATOR_SERVICE,
    functionName: 'getCalculatorTypes',
    functionParams: [
      deviceCategoryId,
      CalculatorTypeTypeEnum.App,
      true,
      appVersion,
      firmwareVersion || OLDEST_FIRMWARE,
    ],
  });
  return (Array.isArray(types) && types[0]) || {};
}

const loadNodes = ({ nodeIds, levels = PAGE_LEVELS }: Payload<'getCalculatorNodes'>) =>
  fetchApi({ ...CALCULATOR_SERVICE, functionName: 'getAppTree', functionParams: [nodeIds, [], levels] });

function* loadNodesByPath(request: Payload<'getCalculatorNodesByPath'>) {
  const { deviceCategoryId, paths, levels = PAGE_LEVELS } = request;
  const type = yield* selectType(deviceCategoryId);
  const version = request.version ?? type?.versions?.[0]?.version;
  const nodes = yield* fetchApi({
    ...CALCULATOR_SERVICE,
    functionName: 'getAppTree',
    functionParams: [[], paths, levels, version, request.calculatorType ?? type?.calculator_type],
  });
  return { nodes, deviceCategoryId };
}

function* loadWholeTree({ deviceCategoryId }: Payload<'getPresetsFile'>) {
  const { nodes, save } = yield* call(loadPresetsFile, yield* selectType(deviceCategoryId));
  // Nobody waits for the file to be written.
  if (save) yield* spawn(save);
  return { nodes, deviceCategoryId };
}

function* loadResultOptions({ calculatorType }: Payload<'getResultOptions'>) {
  const options = yield* fetchApi({
    ...CALCULATOR_SERVICE,
    functionName: 'getResultOptions',
    functionParams: [true, calculatorType],
  });
  return { calculatorType, resultOptions: Array.isArray(options) ? options : [] };
}

function* search({ deviceCategoryId, text }: Payload<'getCalculatorSearch'>) {
  const { versions = [], calculator_type = '' } = (yield* selectType(deviceCategoryId)) ?? {};
  const isCooker = calculator_type === CalculatorTypeCalculatorTypeEnum.Asc;
  return yield* fetchApi({
    ...CALCULATOR_SERVICE,
    functionName: 'calculatorSearch',
    functionParams: [
      text,
      versions[0]?.version ?? '',
      calculator_type,
      isCooker ? FOOD_SECTION_NAMES : undefined,
      isCooker ? undefined : foodSectionKeys,
      true,
      true,
      HITS,
    ],
  });
}

/** Of what no worker waits for. */
const noRequest: OutcomeMeta = { requestId: '' };

/**
 * Requests that took too long. What they bring would come in the place of the presets from which somebody is choosing by
 * now.
 */
const abandoned = new Set<OutcomeMeta['requestId']>();

/** Runs `load` for a request and says what came of it, with the request's own `meta`. */
const answer = <Request, Result>(
  load: (request: Request) => SagaGenerator<Result>,
  success: (result: Result) => UnknownAction,
  failed: (error: PromiseError) => UnknownAction,
) =>
  function* ({ payload, meta }: { payload: Request; meta?: OutcomeMeta }): SagaGenerator<void> {
    // A request of a screen must not end the wait of a worker.
    const own = meta ?? noRequest;
    let outcome: UnknownAction;
    try {
      outcome = success(yield* load(payload));
    } catch (error) {
      workerLog.error('calculator request failed:', error);
      outcome = failed(getPromiseError(error));
    }
    if (!abandoned.delete(own.requestId)) yield* put(withMeta(outcome, own));
  };

type Outcomes = Parameters<typeof takeOutcome>;

/** Has another worker of the family carry out a request, and throws why that failed. */
function* request(action: UnknownAction, success: Outcomes[0], failed: Outcomes[1]): SagaGenerator<void> {
  const own = { requestId: randomNumber() };
  try {
    yield* put(withMeta(action, own));
    const outcome = yield* takeOutcome(success, failed, own);
    if (!outcome.succeeded) throw outcome.payload;
  } finally {
    if (yield* cancelled()) abandoned.add(own.requestId);
  }
}

/** The tree by path comes whole; that by node id in pages, and needs to know how its results are shown. */
function* requestRoot({ deviceCategoryId, byPath }: Payload<'getCalculatorData'>): SagaGenerator<void> {
  if (byPath) {
    yield* request(
      actions.getPresetsFile({ deviceCategoryId }),
      actions.getCalculatorNodesByPathSuccess,
      actions.getCalculatorNodesByPathFailed,
    );
    return;
  }
  const { node_id = '', calculator_type = '' } = (yield* selectType(deviceCategoryId))?.versions?.[0] ?? {};
  yield* all([
    request(
      actions.getCalculatorNodes({ nodeIds: [node_id] }),
      actions.getCalculatorNodesSuccess,
      actions.getCalculatorNodesFailed,
    ),
    request(
      actions.getResultOptions({ calculatorType: calculator_type }),
      actions.getResultOptionsSuccess,
      actions.getResultOptionsFailed,
    ),
  ]);
}

function* loadFromCloud(payload: Payload<'getCalculatorData'>): SagaGenerator<void> {
  const { deviceCategoryId, firmwareVersion = '' } = payload;
  yield* request(
    actions.getCalculatorType({ deviceCategoryId, firmwareVersion }),
    actions.getCalculatorTypeSuccess,
    actions.getCalculatorTypeFailed,
  );
  yield* requestRoot(payload);
}

/** Answers whether the phone's own presets have come in the place of none. */
function* showKept({ deviceCategoryId, byPath }: Payload<'getCalculatorData'>): SagaGenerator<boolean> {
  const known = yield* select(calculatorNodesByPathSelector);
  if (!byPath || known[deviceCategoryId]?.root) return false;
  const kept = yield* call(loadKeptPresets, deviceCategoryId);
  if (!kept) return false;
  yield* put(withMeta(actions.getCalculatorTypeSuccess(kept.type), noRequest));
  const { nodes } = kept;
  yield* put(withMeta(actions.getCalculatorNodesByPathSuccess({ nodes, deviceCategoryId }), noRequest));
  return true;
}

/** Ends when the phone's own presets show because the cloud takes long. Without any there is nothing but to wait. */
function* outwaitCloud(payload: Payload<'getCalculatorData'>): SagaGenerator<true> {
  yield* delay(PATIENCE_MS);
  if (!(yield* showKept(payload))) yield* take(() => false);
  return true;
}

/**
 * Loads what the presets of a category start with. A caller that asks for what is on its way gets that. Far from any network
 * the phone's own presets do; the failure is told all the same, so that the cloud is asked again later.
 */
function createDataLoader() {
  const running = new Set<string>();
  return function* ({ payload }: ReturnType<typeof actions.getCalculatorData>): SagaGenerator<void> {
    const { deviceCategoryId, firmwareVersion = '', byPath = false } = payload;
    const key = [deviceCategoryId, firmwareVersion, byPath].join();
    if (running.has(key)) return;
    running.add(key);
    try {
      const { isLate } = yield* race({
        isLoaded: call(loadFromCloud, payload),
        isLate: call(outwaitCloud, payload),
      });
      if (isLate) throw Errors.RequestTimedOut();
      if (byPath) lastCategory.set(deviceCategoryId);
      yield* put(actions.getCalculatorDataSuccess({ deviceCategoryId }));
    } catch (error) {
      yield* showKept(payload);
      yield* put(actions.getCalculatorDataFailed(getPromiseError(error), { deviceCategoryId }));
    } finally {
      running.delete(key);
    }
  };
}

export function* calculatorLoadSaga() {
  yield* takeEvery(actions.getCalculatorData, createDataLoader());
  yield* takeEvery(
    actions.getCalculatorNodes,
    answer(loadNodes, actions.getCalculatorNodesSuccess, actions.getCalculatorNodesFailed),
  );
  yield* takeEvery(
    actions.getCalculatorNodesByPath,
    answer(loadNodesByPath, actions.getCalculatorNodesByPathSuccess, actions.getCalculatorNodesByPathFailed),
  );
  yield* takeEvery(
    actions.getCalculatorType,
    answer(loadType, actions.getCalculatorTypeSuccess, actions.getCalculatorTypeFailed),
  );
  yield* takeEvery(
    actions.getResultOptions,
    answer(loadResultOptions, actions.getResultOptionsSuccess, actions.getResultOptionsFailed),
  );
  yield* takeEvery(
    actions.getPresetsFile,
    answer(loadWholeTree, actions.getCalculatorNodesByPathSuccess, actions.getCalculatorNodesByPathFailed),
  );
  const answerSearch = answer(search, actions.getCalculatorSearchSuccess, actions.getCalculatorSearchFailed);
  // The answer for the first letter may be slower than that for the word, or than closing the search.
  yield* takeLatest([actions.getCalculatorSearch, actions.clearCalculatorSearch], function* (action) {
    if (actions.getCalculatorSearch.match(action)) yield* answerSearch(action);
  });
}
