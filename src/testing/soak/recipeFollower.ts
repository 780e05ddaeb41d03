/*
 * Plays a person who cooks along with a guided recipe: it reads the app's state through selectors,
 * works out which button the page would show, and turns a press into store actions. A refresh
 * first consumes requests left in the state and sends a due step to the cooker, and only then
 * computes the button, by the oven's or the cooker's rules. The appliance's own Start button is
 * handled apart from that. A few closure variables remember resend offers and the last automatic
 * send; opening the page resets them, and it also creates the session that the other calls read.
 */
import { getCTAVariant, shouldCTADisabled, shouldDisableProgressButton } from '@/cooking/guided/cooker/cta';
import {
  canResendStepSelector,
  stepToResendSelector,
  stepToSendSelector,
} from '@/cooking/guided/cooker/stepToSend';
import {
  recipeOvenCookStateSelector,
  recipeOvenStateSelector,
} from '@/cooking/guided/engine/oven/recipeOven';
import { isProbeDueSelector, ovenStepCookStateSelector } from '@/cooking/guided/engine/steps/stepCook';
import { wouldEndCookEarlySelector } from '@/cooking/guided/engine/steps/stepEffects';
import { getOvenButtonVariant, isOvenButtonDisabled } from '@/cooking/guided/oven/ovenButton';
import { isOvenCountingSelector } from '@/cooking/guided/oven/ovenCounting';
import { isStagePageMissingSelector } from '@/cooking/guided/shared/carouselItems';
import { isUnderPressureSelector, recipeCookerStateSelector } from '@/cooking/guided/shared/recipeCooker';
import { deviceActionCreators } from '@/state/device/actions';
import { cookingMethodSelector, totalTimeSelector } from '@/state/device/selectors';
import {
  displayActiveTimerSelector,
  optionalTimerFinishedSelector,
  timerFromGuidedSessionSelector,
} from '@/state/globalTimer/selectors';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import {
  CTAVariantEnum as CTA,
  type CTAVariant,
  UpdateTopLevelKeys as Keys,
} from '@/state/guidedCooking/model';
import * as guided from '@/state/guidedCooking/selectors';
import {
  isAlertAwaitedSelector,
  shouldExecuteMissingStepActionsSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { overviewActionCreators } from '@/state/overview/actions';
import { getRecipeModelNumbers } from '@/state/recipe/models';
import type { RootState } from '@/state/slices';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Home } from './homeSimulation';

interface Button {
  variant: CTAVariant;
  /**
   * Also false while a step is being processed, a device is being linked or the recipe is
   * finished, whatever the variant itself would allow.
   */
  canPress: boolean;
  /** Whether a press makes the page ask whether to end the cook. */
  asksToEndCook: boolean;
}

/**
 * Variants whose press can raise the question about ending the cook. For others, asksToEndCook is
 * false and the selector for it isn't consulted.
 */
const completing: readonly CTAVariant[] = [CTA.NEXT, CTA.PROGRESS, CTA.SET_UNIT];

/** Cooking time of an oven's potatoes, in seconds. */
const TOTAL_TIME = 1320;

/**
 * A user who follows a recipe with its page open: presses the button that the page would show, and does at the
 * appliance what the recipe asks for.
 */
export function createRecipeFollower(
  home: Pick<Home, 'dispatch' | 'getState' | 'pass'>,
  recipeId: string,
  appliance: Cooker | Hub | Oven,
  probe = appliance.kind === 'hub' ? appliance.probes[0] : undefined,
) {
  const { dispatch, getState, pass } = home;
  /** The step that the page has sent to the cooker automatically. */
  let lastSentStep = '';
  /**
   * The step that the page offers to send again, and the one that it offered at the previous check. -1 if there is
   * none.
   */
  let resendStep = -1;
  let previousResendStep = -1;

  type Step = { recipeId: string; index: number };
  const step = (): Step => ({ recipeId, index: guided.progressIndexSelector(getState(), { recipeId }) });
  // Takes the state and the step index at the moment of the call. Two reads with a dispatch
  // between them can therefore refer to different steps.
  const read = <Value>(selector: (state: RootState, step: Step) => Value): Value =>
    selector(getState(), step());
  const guidedId = () => read(guided.guidedIdSelector);

  // A stored offer counts only while the recipe is still at that step, so moving on drops it
  // without a reset. The selector can offer a resend independently of it.
  const isResendOffered = () => resendStep === step().index || read(canResendStepSelector);

  // These selectors want the cook's id under three names; the recipe's guided id serves as all of
  // them.
  const readProbeState = (selector: typeof isAlertAwaitedSelector): boolean => {
    const ids = { guidedId: guidedId(), recordedDataId: guidedId(), processId: guidedId() };
    return selector(getState(), { ...step(), ...ids });
  };
  const hasMissed = () => readProbeState(shouldExecuteMissingStepActionsSelector);

  const isCookerStage = () => guidedId() === getState().GuidedCooking.magicStackGuidedId;

  function readPage(): Omit<Button, 'asksToEndCook'> {
    const state = getState();
    const deviceId = read(guided.currentDeviceIdSelector);
    const operatingState = read(recipeCookerStateSelector);
    const cookingMethod = cookingMethodSelector(state, { deviceId });
    const { index } = step();
    // currentIndex equals progressIndex because this user looks at the step in progress and
    // doesn't swipe to others. The loading and connecting flags that belong to the page itself are
    // fixed to false.
    const variant = getCTAVariant({
      isJumpStart: false,
      isCurrentlyLinking: read(guided.linkDeviceLoadingSelector),
      showConnectingText: false,
      showLinkedText: false,
      isLinkedToGuidedCooking: read(guided.isLinkedToGuidedCookingSelector),
      shouldBeLinkedToGuidedCooking: read(guided.shouldBeLinkedToGuidedCookingSelector),
      shouldLookAheadLinkToGuidedCooking: read(guided.shouldLookAheadLinkToGuidedCookingSelector),
      currentIndex: index,
      progressIndex: index,
      markAsCompleteLoading: false,
      showSendButton: isResendOffered(),
      operatingState: operatingState ?? 0,
      isProbeDue: read(isProbeDueSelector),
      isOptionalTimerStep: read(guided.isOptionalTimerStepSelector),
      timer: displayActiveTimerSelector(state, { recipeId, index: 0 }),
      optionalTimerFinished: read(optionalTimerFinishedSelector),
      snapCarouselLoading: false,
      isSmartStep: read(guided.isSmartStepSelector),
      isPressureCookingStep: read(guided.isPressureCookingStepSelector),
      isSearSauteStep: read(guided.isSearSauteSectionSelector),
      isLastStep: read(guided.isLastStepSelector),
    });
    // The progress button has its own rule for being disabled, so it returns before the alert and
    // pressure checks below.
    if (variant === CTA.PROGRESS) {
      const stage = { CTAVariant: variant, cookingMethod, operatingState };
      return { variant, canPress: !shouldDisableProgressButton(stage) };
    }
    const isHidden =
      // Don't skip the step while the cooker waits for Start, although the page only offers that. This user presses
      // Start instead.
      variant === CTA.SLIDE_TO_SKIP ||
      shouldCTADisabled({ variant }) ||
      readProbeState(isAlertAwaitedSelector) ||
      read(isUnderPressureSelector);
    return { variant, canPress: !isHidden };
  }

  function readOvenPage(): Omit<Button, 'asksToEndCook'> {
    const state = getState();
    const timer = read(timerFromGuidedSessionSelector);
    const ovenStatus = {
      deviceState: read(recipeOvenStateSelector),
      state: read(recipeOvenCookStateSelector),
      condition: read(guided.sectionStartConditionSelector)?.properties?.condition,
      isCountingDown: isOvenCountingSelector(state, { recipeId, guidedId: guidedId() }),
    };
    // Doneness is asked for only until a total time is recorded under the guided id. Pressing
    // SET_DONENESS registers one.
    const needsDoneness = read(guided.isSetDonenessSectionSelector);
    // In hasTimer, a timer with an initial value counts only once it has finished, while one
    // without an initial value counts at once.
    const variant = getOvenButtonVariant(
      {
        isJumpStart: false,
        isLinking: false,
        mustBeLinked: read(guided.shouldBeLinkedToGuidedCookingSelector),
        isLinked: read(guided.isLinkedToGuidedCookingSelector),
        isLookAhead: false,
        isShown: true,
        isSettling: false,
        isMarking: false,
        hasFailed: false,
        isPendingStart: false,
        isTimerStep: read(guided.isTimerStepSelector),
        hasTimer: !!timer && (!timer.initial || !!timer.timerFinished),
        isScrolling: false,
        needsDoneness:
          needsDoneness && totalTimeSelector(state, { recordedDataId: guidedId() }) === undefined,
        isSmart: read(guided.isSmartStepSelector),
        cook: read(ovenStepCookStateSelector),
        isLastStep: read(guided.isLastStepSelector),
      },
      ovenStatus,
    );
    return { variant, canPress: !isOvenButtonDisabled(variant, ovenStatus, false) };
  }

  /**
   * Sends the current step to an idle cooker, as the page does automatically. If the page has just asked whether to try
   * again, the answer has already sent the step.
   */
  function sendAutomatically() {
    const { index } = step();
    const stepToSend = stepToSendSelector(getState(), { recipeId, index, showSendButton: isResendOffered() });
    // The key holds both indexes. If step 3 is due while the recipe is at 4, the key is "3 4" and
    // later checks don't send it again; once the recipe moves to 5, "3 5" is new and step 3 is
    // sent again.
    const isNew = stepToSend !== -1 && lastSentStep !== `${stepToSend} ${index}`;
    // Recorded even if the condition below skips the dispatch, so a step that the user's answer
    // has sent isn't sent again at the next check. Having nothing to send clears the key, which
    // lets the same step go out later.
    lastSentStep = stepToSend === -1 ? '' : `${stepToSend} ${index}`;
    if (isNew && previousResendStep !== index) {
      dispatch(
        actions.handleStepActions({ recipeId, index: stepToSend, bypassStepSnapping: stepToSend !== index }),
      );
    }
    // Must stay last, because the condition above needs the offer of the previous check. A press
    // on "try again" clears resendStep but not this variable, and that holds back the automatic
    // send at the next refresh.
    previousResendStep = isResendOffered() ? index : -1;
  }

  const setPageValue = (update: Parameters<typeof actions.updateTopLevelValueByKey>[0]) =>
    dispatch(actions.updateTopLevelValueByKey(update));

  /** Does what the page does automatically. Returns the button that the page then shows. */
  function refreshPage(): Button {
    const { showSendButtonUpdateRequest: request, donenessDrawerUpdateRequest: question } =
      getState().GuidedCooking;
    // Undefined means that there is no request, whereas false withdraws the offer. The request is
    // cleared once it is taken over; otherwise it would bring back an offer that a press has
    // already used up.
    if (request !== undefined) {
      resendStep = request ? step().index : -1;
      setPageValue({ key: Keys.ShowSendButtonUpdateRequest, value: undefined });
    }
    if (question === 'waiting') setPageValue({ key: Keys.DonenessDrawerUpdateRequest, value: 0 });
    const isOven = read(guided.isOvenRecipeSelector);
    // Oven recipes have no automatic send here; their steps go out only when a button is pressed.
    if (!isOven) {
      if (read(isStagePageMissingSelector)) setPageValue({ key: Keys.MagicStackGuidedId, value: guidedId() });
      // Runs after the request is taken over, because it depends on the resend offer, and before
      // the button is read, so that the button reflects the state after the send.
      sendAutomatically();
    }
    const button = isOven ? readOvenPage() : readPage();
    const isBusy =
      read(guided.handleStepActionsLoadingSelector) ||
      read(guided.linkDeviceLoadingSelector) ||
      read(guided.isRecipeFinishedSelector);
    // Has to match the flag that press passes for PROGRESS, so that the question about ending the
    // cook is judged for the same press.
    const isStage = button.variant === CTA.PROGRESS && isCookerStage();
    const next = { ...step(), isMagicStackButtonPress: isStage };
    const asksToEndCook = completing.includes(button.variant) && wouldEndCookEarlySelector(getState(), next);
    // canPress doesn't take asksToEndCook into account. Callers that must not end a cook have to
    // check both.
    return { ...button, asksToEndCook, canPress: button.canPress && !isBusy };
  }

  const register = () =>
    dispatch(actions.registerDevice({ recipeId, deviceId: appliance.id, subDeviceId: probe?.address }));

  // Doesn't check whether the button may be pressed; the caller does. Variants without a branch of
  // their own process the current step, and so do LAST_STEP and TRY_AGAIN on an oven.
  function press(variant: CTAVariant) {
    const { index } = step();
    const isOven = read(guided.isOvenRecipeSelector);
    if (variant === CTA.NOT_LINKED) register();
    else if (variant === CTA.LOOK_AHEAD_LINK) {
      dispatch(actions.handleLookAheadLink({ recipeId, index }));
      register();
    } else if (variant === CTA.SET_DONENESS) {
      const data = { total_time: TOTAL_TIME };
      dispatch(deviceActionCreators.registerRecordedData({ id: guidedId(), data }));
    } else if (variant === CTA.LAST_STEP && !isOven) dispatch(actions.finishLastStep({ recipeId }));
    else if (variant === CTA.PROGRESS) {
      const asIs = { bypassStepActionsProcessing: true, isMagicStackButtonPress: isCookerStage() };
      dispatch(actions.handleStepActions({ recipeId, index, ...asIs }));
    } else if (variant === CTA.TRY_AGAIN && !isOven) {
      resendStep = -1;
      // The step to repeat may differ from the current one. At step 5 with step 3 to resend, index
      // is 3 and bypassStepSnapping is true.
      const failed = stepToResendSelector(getState(), step());
      const again = { bypassStepSnapping: failed !== index, executeOnlyMissedInSectionActions: hasMissed() };
      dispatch(actions.handleStepActions({ recipeId, index: failed, ...again }));
    } else {
      resendStep = -1;
      const executeOnlyMissedInSectionActions = !isOven && hasMissed();
      dispatch(actions.handleStepActions({ recipeId, index, executeOnlyMissedInSectionActions }));
    }
  }

  /** Presses the appliance's Start button if it is waiting for that. */
  function pressStart() {
    // An oven without a cook yields an empty stage, which matches neither value, so nothing is
    // pressed. Hubs are left alone.
    if (appliance.kind === 'oven') {
      // Also press Start when the oven has asked the user to turn the tray, because it waits then, too.
      if (['start', 'alert'].includes(appliance.cook?.stage ?? '')) appliance.handle({ press: 'start' });
    } else if (appliance.kind !== 'hub' && appliance.state === 'pending') appliance.pressStart();
  }

  function show(): boolean {
    const recipe = read(guided.recipeSelector);
    // The recipe may not be loaded yet. Request it and return false, so that the caller tries
    // again later.
    if (!recipe) {
      dispatch(overviewActionCreators.getOverviewRecipe(recipeId));
      return false;
    }
    // Create a session only if none is active; returning to a recipe keeps its progress.
    if (!read(guided.isRecipeActiveSelector)) {
      const deviceTypes = getRecipeModelNumbers(recipe);
      const numberOfSteps = recipe.steps.length;
      dispatch(actions.createGuidedSession({ recipeId, deviceTypes, numberOfSteps }));
    }
    // Forget what an earlier visit to the page sent or offered. A step that is still due is then
    // sent again at the first refresh.
    lastSentStep = '';
    resendStep = -1;
    previousResendStep = -1;
    dispatch(actions.setForegroundRecipeId(recipeId));
    return true;
  }

  /** Presses the page's button, unless that would end a running cook. Returns whether it was pressed. */
  function pressPageButton(): boolean {
    const button = refreshPage();
    const canPress = button.canPress && !button.asksToEndCook;
    if (canPress) press(button.variant);
    // Happens even if no button was pressed. A probe that already has food is left where it is.
    if (probe && !probe.food) probe.move({ food: 'steak', place: 'grill' });
    return canPress;
  }

  return {
    refreshPage,
    pressStart,
    // Steps done, done and not done give "xx.". The result is undefined if there is no progress.
    progress: () =>
      read(guided.guidedCookingProgressSelector)
        ?.map((isDone) => (isDone ? 'x' : '.'))
        .join(''),
    /** Starts the recipe, or returns to it. Returns whether its page is open. */
    show,
    async open() {
      // Each failed try is followed by a wait. After eleven waits, the twelfth failure throws.
      for (let attempt = 0; !show(); attempt += 1) {
        if (attempt > 10) throw new Error(`There is no recipe "${recipeId}"`);
        await pass(2);
      }
      await pass(2);
    },
    pressPageButton,
    async act() {
      const isPressed = pressPageButton();
      // Give the appliance time to receive the step before its Start button is checked.
      await pass(2);
      pressStart();
      // Look again soon after a press, since the next button may be ready, and wait longer if
      // there was nothing to press.
      await pass(isPressed ? 1 : 10);
    },
  };
}
