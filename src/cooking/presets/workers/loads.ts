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
import { lastApplianceCategory } from '@/cooking/presets/lastApplianceCategory';
import { foodSectionKeys } from '@/cooking/presets/sections';
import { type OutcomeMeta, takeOutcome, withMeta } from '@/state/access/outcome';
import { calculatorActionCreators as actions } from '@/state/calculator/actions';
import { calculatorNodesByPathSelector, calculatorTypeDataSelector } from '@/state/calculator/selectors';
import { loadPresetsFile, loadStoredPresets } from './presetsFile';

type Payload<Name extends keyof typeof actions> = Parameters<(typeof actions)[Name]>[0];

/** Number of levels of a tree that are loaded with one request. */
const PAGE_LEVELS = 5;
/**
 * Firmware version for which presets are requested if the appliance doesn't report its own. These presets suit all
 * appliances.
 */
const OLDEST_FIRMWARE = '0.9.0';
const HITS = 15;
/** Time in ms to wait for the cloud before showing the stored presets. */
const PATIENCE_MS = 3000;
/** Sections that name the food. In the cooker's tree, sections have names but no keys. */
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

/** `meta` of an outcome for which no saga waits. */
const noRequest: OutcomeMeta = { requestId: '' };

/**
 * Ids of requests that took too long. Their results are ignored: they would replace the presets from which the user is
 * choosing.
 */
const abandoned = new Set<OutcomeMeta['requestId']>();

/** Returns a saga that runs `load` for a request, and dispatches the outcome with the request's `meta`. */
const answer = <Request, Result>(
  load: (request: Request) => SagaGenerator<Result>,
  success: (result: Result) => UnknownAction,
  failed: (error: PromiseError) => UnknownAction,
) =>
  function* ({ payload, meta }: { payload: Request; meta?: OutcomeMeta }): SagaGenerator<void> {
    // A request without `meta` comes from a screen. Mark its outcome, so that no saga takes it for the outcome of its
    // own request.
    const requestMeta = meta ?? noRequest;
    let outcome: UnknownAction;
    try {
      outcome = success(yield* load(payload));
    } catch (error) {
      workerLog.error('calculator request failed:', error);
      outcome = failed(getPromiseError(error));
    }
    if (!abandoned.delete(requestMeta.requestId)) yield* put(withMeta(outcome, requestMeta));
  };

type Outcomes = Parameters<typeof takeOutcome>;

/** Dispatches a request for another saga, and waits for the outcome. Throws if the request fails. */
function* request(action: UnknownAction, success: Outcomes[0], failed: Outcomes[1]): SagaGenerator<void> {
  const requestMeta = { requestId: randomNumber() };
  try {
    yield* put(withMeta(action, requestMeta));
    const outcome = yield* takeOutcome(success, failed, requestMeta);
    if (!outcome.succeeded) throw outcome.payload;
  } finally {
    if (yield* cancelled()) abandoned.add(requestMeta.requestId);
  }
}

/**
 * Loads the first part of a preset tree. Trees keyed by path come as a single file. Trees keyed by node id come in
 * parts, and also need the result options.
 */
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

/** Shows the stored presets, unless others are already shown. Returns whether it has shown any. */
function* showStoredPresets({
  deviceCategoryId,
  byPath,
}: Payload<'getCalculatorData'>): SagaGenerator<boolean> {
  const known = yield* select(calculatorNodesByPathSelector);
  if (!byPath || known[deviceCategoryId]?.root) return false;
  const storedPresets = yield* call(loadStoredPresets, deviceCategoryId);
  if (!storedPresets) return false;
  yield* put(withMeta(actions.getCalculatorTypeSuccess(storedPresets.type), noRequest));
  const { nodes } = storedPresets;
  yield* put(withMeta(actions.getCalculatorNodesByPathSuccess({ nodes, deviceCategoryId }), noRequest));
  return true;
}

/**
 * Waits for the cloud for a while, and then shows the stored presets. Without stored presets, it never returns, so that
 * the app keeps waiting for the cloud.
 */
function* awaitStoredPresets(payload: Payload<'getCalculatorData'>): SagaGenerator<true> {
  yield* delay(PATIENCE_MS);
  if (!(yield* showStoredPresets(payload))) yield* take(() => false);
  return true;
}

/**
 * Returns a saga that loads the presets of an appliance category. Repeated requests are ignored while it is loading. If
 * loading fails, the stored presets are shown. The error is still reported, so that the app asks the cloud again later.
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
        isLate: call(awaitStoredPresets, payload),
      });
      if (isLate) throw Errors.RequestTimedOut();
      if (byPath) lastApplianceCategory.set(deviceCategoryId);
      yield* put(actions.getCalculatorDataSuccess({ deviceCategoryId }));
    } catch (error) {
      yield* showStoredPresets(payload);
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
  const handleSearch = answer(search, actions.getCalculatorSearchSuccess, actions.getCalculatorSearchFailed);
  // Only use the response to the latest request. The response for the first letters may arrive after the one for the
  // whole word, or after the search was closed.
  yield* takeLatest([actions.getCalculatorSearch, actions.clearCalculatorSearch], function* (action) {
    if (actions.getCalculatorSearch.match(action)) yield* handleSearch(action);
  });
}
