import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { takePayload } from '@/state/access/outcome';
import { calculatorActionCreators } from '@/state/calculator/actions';
import { deviceModelsCategoryIdSelector } from '@/state/device/selectors';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessesInstructionsSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { GraphRequest, ProcessInstructions, SessionGraph } from '@/state/process/types';

/**
 * This file loads what the cloud has about a cook: its graph, its history entry, and the preset that it was made from.
 */

const CALCULATOR_LIMIT_MS = 30_000;

type Preset = NonNullable<ProcessInstructions['preset']>;

function* loadPreset(deviceCategoryId: string, { path, version, calculator_type }: Preset) {
  yield* put(
    calculatorActionCreators.getCalculatorNodesByPath({
      deviceCategoryId,
      paths: [path],
      version: version ?? '',
      calculatorType: calculator_type ?? '',
    }),
  );
  const { success } = yield* race({
    success: takePayload(
      calculatorActionCreators.getCalculatorNodesByPathSuccess,
      (answer) => answer.deviceCategoryId === deviceCategoryId,
    ),
    failure: takePayload(calculatorActionCreators.getCalculatorNodesByPathFailed, () => true),
    timeout: delay(CALCULATOR_LIMIT_MS),
  });
  return !!success;
}

function* loadResult(nodeId: string) {
  yield* put(calculatorActionCreators.getCalculatorNodes({ nodeIds: [nodeId] }));
  const { success } = yield* race({
    success: takePayload(calculatorActionCreators.getCalculatorNodesSuccess, () => true),
    failure: takePayload(calculatorActionCreators.getCalculatorNodesFailed, () => true),
    timeout: delay(CALCULATOR_LIMIT_MS),
  });
  return !!success;
}

type Request = ReturnType<typeof actions.retrieveSingleProcessInstructions>;

/** Loads the preset that a cook was made from. */
export function* retrieveSingleProcessInstructions({ payload: { sessionId } }: Request) {
  try {
    const { resultNodeId, preset } = (yield* select(uniqueProcessesInstructionsSelector))[sessionId] ?? {};
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    let isLoaded = false;
    if (process && resultNodeId) isLoaded = yield* loadResult(resultNodeId);
    else if (process && preset) {
      const model = { modelNumber: process.model_number };
      isLoaded = yield* loadPreset(yield* select(deviceModelsCategoryIdSelector, model), preset);
    }
    // Fail also if there is nothing to load. Otherwise the drawer would wait forever.
    if (!isLoaded) {
      throw Errors.RequestFailed({
        message: 'Failed to retrieve instructions',
        translationKey: 'errors:process.failedToRetrieveInstructions',
      });
    }
    yield* put(actions.retrieveSingleProcessInstructionsSuccess());
  } catch (error) {
    yield* put(actions.retrieveSingleProcessInstructionsFailed(getPromiseError(error)));
  }
}

const DIMENSIONS = ['time', 'total_elapsed_time'];
const MEASURES = [
  'internal_temp',
  'ambient_temp',
  'ic_temp',
  'tip1_temp',
  'tip2_temp',
  'tip3_temp',
  'tip4_temp',
];
const REQUIRED_SERIES = ['total_elapsed_time', 'internal_temp', 'ambient_temp', 'time'] as const;
const RETRY_MS = 300;

const isComplete = (graph: Partial<Record<string, unknown>> | undefined) =>
  REQUIRED_SERIES.every((name) => {
    const series = graph?.[name];
    return Array.isArray(series) && series.length > 0;
  });

/**
 * Loads a cook's measurements. Tries up to `retryNumber` times, because the cloud gets the first ones a little later
 * than the appliance.
 */
export function* fetchCookMeasurements(request: GraphRequest): SagaGenerator<SessionGraph> {
  const { sessionId, startTime, endTime, measures = MEASURES, dimensions = DIMENSIONS } = request;
  const { duration, binnedTime = '5s', retryNumber = 1 } = request;
  for (let attempt = 1; ; attempt++) {
    const graph = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'sessionGraph',
      functionParams: [
        String(sessionId),
        startTime,
        endTime,
        measures,
        dimensions,
        duration === undefined ? undefined : String(duration),
        binnedTime,
      ],
    });
    if (isComplete({ ...graph })) return graph as SessionGraph;
    if (attempt >= retryNumber) {
      const message = 'Empty graph data';
      throw Errors.App.InvalidResponse({ message, translationKey: 'errors:process.emptyGraphData' });
    }
    yield* delay(RETRY_MS);
  }
}

export function* getGraphData({ payload }: ReturnType<typeof actions.getGraphData>) {
  const { sessionId } = payload;
  try {
    yield* put(actions.getGraphDataSuccess({ sessionId, graphData: yield* fetchCookMeasurements(payload) }));
  } catch (error) {
    workerLog.error('saga getGraphData error:', error);
    yield* put(actions.getGraphDataFailed({ sessionId, error: getPromiseError(error) }));
  }
}

export function* getSessionDetail({ payload: { sessionId } }: ReturnType<typeof actions.getSessionDetail>) {
  if (!sessionId) {
    workerLog.info('Please provide session id');
    return;
  }
  const links = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'getSessionsCookingHistoryJoin',
    functionParams: [String(sessionId)],
  });
  const link = Array.isArray(links) ? links[0] : undefined;
  const session = {
    cookingHistoryId: link?.cooking_history_id,
    createdAt: link?.created_at,
    updatedAt: link?.updated_at,
    fetchData: true,
  };
  yield* put(actions.updateSessionDetail({ sessionId, session }));
}
