/*
 * Starts a recipe in two chained requests. The first stores the active recipe and its session
 * under a new `guidedId`, then dispatches the second, which starts the cook as a process and waits
 * for it to show up in the store. Only then does the session receive its `sessionId`, so between
 * the two it exists without one.
 */
import { delay, put, select } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getPromiseError } from '@/base/errors';
import { randomUuid } from '@/base/randomIds';
import { getRequestId } from '@/devices/protocol/requestId';
import { logEvent } from '@/platform/analytics';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  guidedRequests as requests,
} from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES as CODES } from '@/state/guidedCooking/model';
import { isRecipeActiveSelector, recipeByIdSelector } from '@/state/guidedCooking/selectors';
import { buildGuidedSession } from '@/state/guidedCooking/session';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { showNoResponseAlert } from './noResponse';

function* create({ recipeId, deviceTypes, numberOfSteps }: GuidedRequest<'createGuidedSession'>) {
  // Do nothing if the recipe already has a session, as after a double press. One of two sessions could never be ended.
  if (yield* select(isRecipeActiveSelector, { recipeId })) return;
  const guidedId = randomUuid();
  const recipe = yield* select(recipeByIdSelector, { recipeId });
  yield* put(actions.setActiveRecipes({ recipeId, activeRecipe: { recipeId, guidedId, deviceTypes } }));
  // One flag per step, all open: three steps give [false, false, false].
  const guidedSession = buildGuidedSession({
    guidedId,
    recipeId,
    deviceTypes,
    recipe,
    progress: Array<boolean>(numberOfSteps).fill(false),
    lastMarkedComplete: Date.now(),
  });
  yield* put(actions.setGuidedSession({ guidedId, guidedSession }));
  // This only dispatches the request and doesn't wait for its outcome. If it fails, the catch
  // block in `createGuidedSession` doesn't run, and the session stays.
  yield* put(actions.createProcess({ recipe, guidedId }));
  logEvent('gc.started', { recipe_id: recipeId, recipe_name: recipe?.name ?? '', session_id: guidedId });
}

const createGuidedSession = served(requests.createGuidedSession, function* (request) {
  try {
    yield* create(request);
  } catch (error) {
    yield* showNoResponseAlert(request);
    // The spread comes first, so the original `code` is kept while the fields after it replace the
    // original message and translation key.
    throw new GuidedCookingError({
      ...getPromiseError(error),
      message: 'Failed to create guided session',
      translationKey: 'errors:guidedCooking.failedToCreateGuidedSession',
      errorCode: CODES.MISC_SAGA_CRASH,
    });
  }
});

/** Time for the new cook to appear in the store, before the session refers to it. */
const PROCESS_MS = 1000;

const createProcess = served(requests.createProcess, function* ({ recipe, guidedId }) {
  // A missing recipe becomes an empty object, so it fails the check below with its error code
  // instead of a TypeError.
  const { cover_photo: coverPhoto, recipe_id: recipeId, name, device_used: deviceUsed = '' } = recipe ?? {};
  if (!recipeId || !name) {
    throw new GuidedCookingError({
      message: 'Missing data required to create process',
      translationKey: 'errors:guidedCooking.failedToCreateProcess',
      errorCode: CODES.MISSING_DATA_TO_CREATE_PROCESS,
    });
  }
  // Cookers identify their cooks by numbers.
  const sessionId = smartCookerTypes.includes(deviceUsed) ? String(getRequestId()) : guidedId;
  const type = COOKING_CATEGORY.GUIDED_COOKING;
  const process = { type, recipeId, coverPhoto, deviceUsed, recipeName: name, guidedId, sessionId };
  yield* put(processActionCreators.startProcess(process));
  yield* delay(PROCESS_MS);
  // If the cook hasn't appeared by now, the request still succeeds, but the session gets no id.
  // `awaitSession` waits 2000 ms for this update, so `PROCESS_MS` has to stay well below that.
  if (yield* select(uniqueProcessSelector, { processId: sessionId })) {
    yield* put(actions.updateGuidedSession({ guidedId, data: { sessionId } }));
  }
});

export function* createSessionSaga() {
  yield* serveLatest(createGuidedSession);
  // Registering doesn't block, so both requests are served from the start.
  yield* serveLatest(createProcess);
}
