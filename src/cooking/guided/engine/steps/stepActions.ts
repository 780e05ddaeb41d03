/*
 * Runs the actions of a recipe step when the user advances, and then completes the step if its
 * plan allows that. `handleStepActions` surrounds the work with the alert for a cooker that
 * doesn't respond, `runStep` sends the actions one after another, and `runAction` carries out each
 * as a request of its own. A failed action ends the run, so neither the later actions nor the
 * completion follow it.
 */
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { APP_ERROR } from '@/base/errors';
import { sendRequest } from '@/state/access/requestActionFamily';
import { gcLinkSelector } from '@/state/device/selectors';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { optionalTimerFinishedSelector } from '@/state/globalTimer/selectors';
import {
  guidedCookingActions as actions,
  type GuidedRequest,
  guidedRequests as requests,
} from '@/state/guidedCooking/actions';
import { getCommandObjTypes } from '@/state/guidedCooking/lookups';
import {
  GUIDED_COOKING_FAILURE_CODES as CODES,
  GUIDED_COOKING_COMMAND_TYPE,
  GUIDED_COOKING_COMMANDS,
  GUIDED_COOKING_THERMOMETER_COMMANDS,
  type GuidedStepAction,
  GUIDED_COOKING_THERMOMETER_COMMAND_VALUES as THERMOMETER_COMMANDS,
} from '@/state/guidedCooking/model';
import {
  connectedDeviceSelector,
  guidedIdSelector,
  guidedSessionSelector,
  interruptedStepSelector,
  isOvenRecipeSelector,
  progressIndexSelector,
  recipeSelector,
  recipeStepActionsSelector,
} from '@/state/guidedCooking/selectors';
import { findStepAction } from '@/state/guidedCooking/steps';
import {
  incompletePreviousStepActionsSelector,
  processInSessionSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import { getCookOwner } from '@/state/process/cookOwner';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, served, serveEvery, serveLatest } from '../serve';
import { linkDevice } from '../session/linkDevice';
import { removeNoResponseAlert, showNoResponseAlert } from '../session/noResponse';
import { handleThermometerAction } from '../thermometer/thermometerSteps';
import { endShownTimers, executeOptionalTimer } from '../timers/stepTimers';
import { requestStepCompletion } from './markAsComplete';
import { startDevice } from './startDevice';
import { completesStep, isApplianceStart, isTimed, listActions } from './stepPlan';

type Press = GuidedRequest<'handleStepActions'>;

/**
 * Collects the step's own actions and those missed in earlier steps, and leaves the choice between
 * them to `listActions`. The guided ID also serves as the process ID and the recorded data ID in
 * these selectors. A press that bypasses the actions gets an empty list, but still reaches the
 * decision about completion.
 */
function* findActions(press: Press, guidedId: string, isTimerFinished: boolean | undefined) {
  const { recipeId, index, bypassStepActionsProcessing } = press;
  if (bypassStepActionsProcessing) return [];
  const step = { recipeId, index, processId: guidedId, recordedDataId: guidedId };
  return listActions({
    own: (yield* select(recipeStepActionsSelector, step)) ?? [],
    missed: (yield* select(incompletePreviousStepActionsSelector, step)) ?? [],
    isInSession: !!(yield* select(processInSessionSelector, step)),
    isTimerFinished,
  });
}

const translationKey = 'errors:guidedCooking.failedToHandleStepActions';

function* runStep(press: Press, guidedId: string): SagaGenerator<void> {
  const { recipeId, index, bypassStepSnapping, isMagicStackButtonPress } = press;
  // Read the timer's state before running the actions, because they start timers.
  const isTimerFinished = yield* select(optionalTimerFinishedSelector, { recipeId });
  // Kept for the comparison after the loop. The actions can take long, since a cooker's start
  // waits for the user to press a button, and the user may move through the recipe meanwhile.
  const progressIndex = yield* select(progressIndexSelector, { recipeId });
  const stepActions = yield* findActions(press, guidedId, isTimerFinished);
  // The order of the list is the order on the appliance, because each request is awaited before
  // the next one. An action that names a step in `properties.index` runs for that step, and the
  // others run for the pressed one.
  for (const stepAction of stepActions) {
    yield* requestOrThrow(
      runAction,
      { stepAction, recipeId, index: stepAction.properties?.index ?? index, bypassStepSnapping },
      { message: 'Failed to run step action handler', errorCode: CODES.STEP_HANDLER_FAIL, translationKey },
    );
  }
  // Reached only if all actions succeeded, so a failed press leaves the jump flag as it was.
  const process = { jumpStarted: false };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));

  const isCatchingUp = press.executeOnlyMissedInSectionActions;
  if (!completesStep({ actions: stepActions, isTimerFinished, isCatchingUp })) return;
  // Don't complete the step if the user has gone back to an earlier one in the meantime.
  if ((yield* select(progressIndexSelector, { recipeId })) < progressIndex) return;
  // Progress that has moved forward meanwhile doesn't prevent the completion, only progress that
  // has gone back. A probe's start needs `keeps: 'cook'`: at the end of a section, `endsCook`
  // would otherwise decide to stop the session that has just begun. For a press on the card of the
  // cooker's stage, `markProgress` leaves this step open despite `completeCurrentStep`.
  yield* requestStepCompletion(
    {
      recipeId,
      index,
      snapToNextStepOnSuccess: !bypassStepSnapping,
      completeCurrentStep: true,
      isMagicStackButtonPress,
      isApplianceLeft: press.isApplianceLeft,
      keeps: findStepAction(stepActions, GUIDED_COOKING_THERMOMETER_COMMANDS.START_SESSION)
        ? 'cook'
        : press.keeps,
    },
    { message: 'Failed to mark complete step', errorCode: CODES.MARK_COMPLETE_FAIL, translationKey },
  );
}

function* handleStepActions(press: Press) {
  const { recipeId } = press;
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  // Read before the actions run, because they can change the connection, and the alert has to
  // concern the device that the user meant.
  const deviceId = (yield* select(connectedDeviceSelector, { guidedId }))?.deviceId;
  try {
    yield* runStep(press, guidedId);
    yield* removeNoResponseAlert({ recipeId, deviceId });
  } catch (error) {
    // Errors of other types carry no code that can be relied on here, so they count as unexplained
    // and lead to the alert.
    const { code, isKnown } =
      error instanceof GuidedCookingError ? error : { code: undefined, isKnown: false };
    // Whether the recipe is still running. If it has ended in the meantime, the failure no longer matters.
    const isOpen = !!(yield* select(guidedSessionSelector, { guidedId }));
    // A known failure has already been explained to the user, for example by the question about
    // linking or by the hint about the Start button. A cancelled request is no failure of the
    // cooker. The alert receives the press that failed.
    if (isOpen && !isKnown && code !== APP_ERROR.REQUEST_CANCELED) {
      yield* showNoResponseAlert({ recipeId, guidedId, deviceId }, { press });
    }
    // The request has to fail in either case, so the alert doesn't replace the error.
    throw error;
  }
}

interface Target {
  recipeId: string;
  guidedId: string;
  deviceId: string;
}

/**
 * Asks whether to link the cooker again. The user has taken it out of the recipe, or it has another cook. Always
 * throws.
 */
function* refuseUnlinked(target: Target): SagaGenerator<never> {
  const { guidedId, deviceId } = target;
  // The link is removed before the user is asked, so the cooker stays out of the recipe if the
  // question is never answered.
  yield* put(actions.updateConnectedDevice({ guidedId, deviceId, isLinkedToGuidedCooking: false }));
  const alert = { code: CODES.GC_UNLINK_WARNING, deviceId, params: { ...target } };
  yield* put(globalErrorActionCreators.processErrorMessage(alert));
  // Marked as known because the alert above already tells the user what happened, and
  // `handleStepActions` would otherwise add its own.
  throw new GuidedCookingError({
    message: 'Device is not linked to guided cooking',
    translationKey: 'errors:guidedCooking.deviceNotLinked',
    isKnown: true,
  });
}

/**
 * Carries out one action and returns it. Timer and stop commands come first because they need no
 * connected device. Everything after them passes three checks in turn: the device and its data
 * exist, no other cook would be replaced, and the device is linked if the command depends on that.
 */
const runAction = served(requests.stepActionHandler, function* (request): SagaGenerator<GuidedStepAction> {
  const { stepAction, recipeId, index, bypassStepSnapping } = request;
  const { command, properties } = stepAction;
  if (isTimed(stepAction)) {
    // Start the timer, unless an earlier action has already done so.
    if ((yield* select(optionalTimerFinishedSelector, { recipeId })) === undefined) {
      // The outcome is ignored, unlike with `requestOrThrow`, so a timer that can't start doesn't
      // fail the step.
      yield* sendRequest(executeOptionalTimer, { recipeId });
    }
    return stepAction;
  }
  const recipe = yield* select(recipeSelector, { recipeId });
  const guidedId = yield* select(guidedIdSelector, { recipeId });
  // Nothing to do yet: the appliance stops when the step is completed.
  if (command === GUIDED_COOKING_COMMANDS.STOP_DEVICE) return stepAction;
  if (command === GUIDED_COOKING_COMMANDS.FORCE_STOP_TIMER) {
    yield* endShownTimers({ recipeId, guidedId });
    return stepAction;
  }
  const { deviceId } = (yield* select(connectedDeviceSelector, { recipeId })) ?? {};
  const isLink = command === GUIDED_COOKING_COMMANDS.RELINK_DEVICE;
  // Linking is the only command that gets past this check without properties.
  if (!deviceId || !(properties || isLink) || !recipe) {
    throw new GuidedCookingError({
      message: 'Failed to initialize start device process',
      translationKey: 'errors:guidedCooking.failedToInitializeStartDeviceProcess',
    });
  }

  const target = { recipeId, guidedId, deviceId };
  // Both linking and starting are refused if the owner is anything but this recipe. Without an
  // owner, the action goes on.
  const owner = yield* select(getCookOwner, { deviceId, guidedId });
  // Ask the user first if the recipe's cook would replace another one on the cooker.
  if ((isLink || isApplianceStart(stepAction)) && owner && owner !== 'recipe') yield* refuseUnlinked(target);
  const needsLink = getCommandObjTypes(command) === GUIDED_COOKING_COMMAND_TYPE.SMART_WAIT;
  const failure = {
    message: 'Failed to run step action handler',
    translationKey: 'errors:guidedCooking.failedToRunStepActionHandler',
  };
  // A step that was interrupted is linked again without a question, so that its recipe can go on.
  // In other cases the missing link means that the user has to decide.
  if (needsLink && !(yield* select(gcLinkSelector, { deviceId }))) {
    const isInterrupted = (yield* select(interruptedStepSelector, { recipeId })) !== undefined;
    if (isInterrupted) yield* requestOrThrow(linkDevice, target, failure);
    else yield* refuseUnlinked(target);
  }

  if (isLink) yield* requestOrThrow(linkDevice, target, failure);
  else if (isApplianceStart(stepAction)) {
    const start = { recipe, recipeId, deviceId, index, properties, bypassStepSnapping };
    // This returns only after the start has been followed: `startDevice` sends the cook, waits for
    // the Start button if the step needs it, and can complete the step itself.
    yield* requestOrThrow(startDevice, start, { ...failure, errorCode: CODES.START_DEVICE_FAIL });
  } else if (THERMOMETER_COMMANDS.includes(command)) {
    const step = { ...target, command, index };
    const errorCode = CODES.THERMOMETER_STEP_ACTION_FAIL;
    yield* requestOrThrow(handleThermometerAction, step, { ...failure, errorCode });
  }
  // A command that matches none of the branches does nothing more, but it has passed the checks
  // above.
  return stepAction;
});

/** Runs the actions of a cooker's or a thermometer's step when the user advances the recipe. */
export function* stepActionSaga() {
  // The filter leaves out oven recipes, so their presses aren't handled here.
  yield* serveLatest(
    served(requests.handleStepActions, handleStepActions),
    (state, press) => !isOvenRecipeSelector(state, press),
  );
  yield* serveEvery(runAction);
}
