/*
 * Plays a person with a guided recipe open, by working out from the store which button the page
 * would show and dispatching what a press on it would. A turn goes from look, which first does
 * what the page does unasked and then reads the button, to press, and after a pause to the key of
 * the appliance. What was sent and what is being asked is kept between looks in three variables of
 * the closure. The recipe has to be shown before the first look, since that creates its session
 * where there is none and clears these variables.
 */
import { getCTAVariant, shouldCTADisabled, shouldDisableProgressButton } from '@/cooking/guided/cooker/cta';
import {
  dueStepSelector,
  failedStepSelector,
  isSentInVainSelector,
} from '@/cooking/guided/cooker/stepToSend';
import { recipeOvenCookSelector, recipeOvenSelector } from '@/cooking/guided/engine/oven/recipeOven';
import { endsTooSoonSelector } from '@/cooking/guided/engine/steps/endedCooks';
import { isProbeDueSelector, ovenStepCookSelector } from '@/cooking/guided/engine/steps/stepCook';
import { getOvenVariant, isOvenButtonDisabled } from '@/cooking/guided/oven/ovenButton';
import { isOvenCountingSelector } from '@/cooking/guided/oven/ovenCounting';
import { lacksStagePageSelector } from '@/cooking/guided/shared/carouselItems';
import { isUnderPressureSelector, recipeCookerSelector } from '@/cooking/guided/shared/recipeCooker';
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
  isCallAwaitedSelector,
  shouldExecuteMissingStepActionsSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { overviewActionCreators } from '@/state/overview/actions';
import { getRecipeModels } from '@/state/recipe/models';
import type { RootState } from '@/state/slices';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Home } from './home';

/**
 * The two page readers give the variant and whether it can be pressed; look adds the question and
 * blocks the press while the page is busy.
 */
interface Button {
  variant: CTAVariant;
  canPress: boolean;
  /** A press asks whether the cook shall end. */
  asks: boolean;
}

/**
 * Only for these variants does look check whether a press would end the cook too soon.
 */
const completing: readonly CTAVariant[] = [CTA.NEXT, CTA.PROGRESS, CTA.SET_UNIT];

/** In seconds; an oven's potatoes take so long. */
const TOTAL_TIME = 1320;

/**
 * Somebody who cooks by a recipe, whose page is on the screen: sees the button that the page would show, presses it, and
 * does at the appliance what the recipe asks for.
 */
export function inviteReader(
  home: Pick<Home, 'dispatch' | 'getState' | 'pass'>,
  recipeId: string,
  appliance: Cooker | Hub | Oven,
  probe = appliance.kind === 'hub' ? appliance.probes[0] : undefined,
) {
  const { dispatch, getState, pass } = home;
  /** What the page has sent the cooker by itself. */
  let sent = '';
  /** The step of which the page asks whether to send it again, and of which it asked before; -1 without one. */
  let askedAt = -1;
  let wasAskedAt = -1;

  type Step = { recipeId: string; index: number };
  // Read from the store at each call, because a dispatch can move the progress; an index kept from
  // before a press may be out of date.
  const step = (): Step => ({ recipeId, index: guided.progressIndexSelector(getState(), { recipeId }) });
  const read = <Value>(selector: (state: RootState, step: Step) => Value): Value =>
    selector(getState(), step());
  const guidedId = () => read(guided.guidedIdSelector);

  // The question comes either from the store's request, which look has noted in askedAt, or from a
  // step that was sent in vain. It holds for the current step alone, so moving on drops a noted
  // one.
  const isAsked = () => askedAt === step().index || read(isSentInVainSelector);

  // These selectors take three ids, and the guided id serves as each of them.
  const askProbe = (selector: typeof isCallAwaitedSelector): boolean => {
    const ids = { guidedId: guidedId(), recordedDataId: guidedId(), processId: guidedId() };
    return selector(getState(), { ...step(), ...ids });
  };
  const hasMissed = () => askProbe(shouldExecuteMissingStepActionsSelector);

  const isStageOfPot = () => guidedId() === getState().GuidedCooking.magicStackGuidedId;

  function readPage(): Omit<Button, 'asks'> {
    const state = getState();
    const deviceId = read(guided.currentDeviceIdSelector);
    const operatingState = read(recipeCookerSelector);
    const cookingMethod = cookingMethodSelector(state, { deviceId });
    // Serves as both current and progress index below: this reader never scrolls to another step.
    const { index } = step();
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
      showSendButton: isAsked(),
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
    // This button has a rule of its own for being disabled, so the checks below are not applied to
    // it.
    if (variant === CTA.PROGRESS) {
      const stage = { CTAVariant: variant, cookingMethod, operatingState };
      return { variant, canPress: !shouldDisableProgressButton(stage) };
    }
    // The variant is still returned when it can't be pressed, so a caller of look can see what the
    // page is stuck at.
    const isHidden =
      // A person whose cooker waits starts it.
      variant === CTA.SLIDE_TO_SKIP ||
      shouldCTADisabled({ variant }) ||
      askProbe(isCallAwaitedSelector) ||
      read(isUnderPressureSelector);
    return { variant, canPress: !isHidden };
  }

  function readOvenPage(): Omit<Button, 'asks'> {
    const state = getState();
    // Counts as a timer below once it is no longer initial, or when it has finished.
    const timer = read(timerFromGuidedSessionSelector);
    const facts = {
      deviceState: read(recipeOvenSelector),
      state: read(recipeOvenCookSelector),
      condition: read(guided.sectionStartConditionSelector)?.properties?.condition,
      isCountingDown: isOvenCountingSelector(state, { recipeId, guidedId: guidedId() }),
    };
    // Asked for only until a total time is recorded under the guided id. The press on that button
    // records one, so the next look gets past it.
    const needsDoneness = read(guided.isSetDonenessSectionSelector);
    const variant = getOvenVariant(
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
        cook: read(ovenStepCookSelector),
        isLastStep: read(guided.isLastStepSelector),
      },
      facts,
    );
    return { variant, canPress: !isOvenButtonDisabled(variant, facts, false) };
  }

  /**
   * The page sends an idle cooker what the step cooks. A person who was asked whether to try again has sent it by the answer.
   */
  function sendByItself() {
    const { index } = step();
    const due = dueStepSelector(getState(), { recipeId, index, showSendButton: isAsked() });
    // The key joins the due step and the current one: step 3 due while the reader is at 2 gives "3
    // 2", and later looks with the same pair send nothing. When nothing is due the key is cleared,
    // so the same step can be sent again later.
    const isNew = due !== -1 && sent !== `${due} ${index}`;
    sent = due === -1 ? '' : `${due} ${index}`;
    // Say the page asked at step 4: wasAskedAt is 4, and the press clears askedAt and sends the
    // step. If the next look finds it due, it skips the dispatch but has already noted the key, so
    // the look after that doesn't send it either.
    if (isNew && wasAskedAt !== index) {
      dispatch(actions.handleStepActions({ recipeId, index: due, bypassStepSnapping: due !== index }));
    }
    // Has to come after the check above, which needs the value from the look before.
    wasAskedAt = isAsked() ? index : -1;
  }

  const tellPage = (update: Parameters<typeof actions.updateTopLevelValueByKey>[0]) =>
    dispatch(actions.updateTopLevelValueByKey(update));

  /** What the page does without a press, and the button that it shows then. */
  function look(): Button {
    const { showSendButtonUpdateRequest: request, donenessDrawerUpdateRequest: question } =
      getState().GuidedCooking;
    // Undefined means no request, while false takes the question back. Setting it to undefined
    // again makes each request count once.
    if (request !== undefined) {
      askedAt = request ? step().index : -1;
      tellPage({ key: Keys.ShowSendButtonUpdateRequest, value: undefined });
    }
    // Answered at once, without a press.
    if (question === 'waiting') tellPage({ key: Keys.DonenessDrawerUpdateRequest, value: 0 });
    const isOven = read(guided.isOvenRecipeSelector);
    if (!isOven) {
      if (read(lacksStagePageSelector)) tellPage({ key: Keys.MagicStackGuidedId, value: guidedId() });
      sendByItself();
    }
    // Read after the updates and the sending above, since those change the state from which the
    // button follows.
    const button = isOven ? readOvenPage() : readPage();
    // While an action or the linking is under way, or once the recipe is finished, the button is
    // shown but can't be pressed.
    const isBusy =
      read(guided.handleStepActionsLoadingSelector) ||
      read(guided.linkDeviceLoadingSelector) ||
      read(guided.isRecipeFinishedSelector);
    const isStage = button.variant === CTA.PROGRESS && isStageOfPot();
    const next = { ...step(), isMagicStackButtonPress: isStage };
    const asks = completing.includes(button.variant) && endsTooSoonSelector(getState(), next);
    return { ...button, asks, canPress: button.canPress && !isBusy };
  }

  // Without a probe the sub-device stays undefined and the appliance is registered as a whole.
  const register = () =>
    dispatch(actions.registerDevice({ recipeId, deviceId: appliance.id, subDeviceId: probe?.address }));

  // Variants without a branch of their own end in the last one, which handles the current step.
  // For an oven these include the last step and trying again.
  function press(variant: CTAVariant) {
    const { index } = step();
    const isOven = read(guided.isOvenRecipeSelector);
    if (variant === CTA.NOT_LINKED) register();
    else if (variant === CTA.LOOK_AHEAD_LINK) {
      // The look-ahead is handled before the device is registered, unlike for a plain missing
      // link.
      dispatch(actions.handleLookAheadLink({ recipeId, index }));
      register();
    } else if (variant === CTA.SET_DONENESS) {
      const data = { total_time: TOTAL_TIME };
      dispatch(deviceActionCreators.registerRecordedData({ id: guidedId(), data }));
    } else if (variant === CTA.LAST_STEP && !isOven) dispatch(actions.finishLastStep({ recipeId }));
    else if (variant === CTA.PROGRESS) {
      const asIs = { bypassStepActionsProcessing: true, isMagicStackButtonPress: isStageOfPot() };
      dispatch(actions.handleStepActions({ recipeId, index, ...asIs }));
    } else if (variant === CTA.TRY_AGAIN && !isOven) {
      // The question is answered by this press, so it must not show again at the next look.
      askedAt = -1;
      const failed = failedStepSelector(getState(), step());
      // The step that failed need not be the current one. With 3 failed and the reader at 4, step
      // 3 is sent and snapping is bypassed; with both at 4 it is not.
      const again = { bypassStepSnapping: failed !== index, executeOnlyMissedInSectionActions: hasMissed() };
      dispatch(actions.handleStepActions({ recipeId, index: failed, ...again }));
    } else {
      askedAt = -1;
      // Missed actions are looked up for recipes without an oven only; for an oven this is false.
      const executeOnlyMissedInSectionActions = !isOven && hasMissed();
      dispatch(actions.handleStepActions({ recipeId, index, executeOnlyMissedInSectionActions }));
    }
  }

  /** Presses the appliance's key if it waits for that. */
  function start() {
    // A hub has no key here, so nothing happens for it. Calling this when the appliance doesn't
    // wait does nothing either.
    if (appliance.kind === 'oven') {
      // It waits for somebody who has turned the tray, too.
      if (['start', 'alert'].includes(appliance.cook?.stage ?? '')) appliance.handle({ press: 'start' });
    } else if (appliance.kind !== 'hub' && appliance.state === 'pending') appliance.pressStart();
  }

  function show(): boolean {
    const recipe = read(guided.recipeSelector);
    // Asks for the recipe and gives up for now; the caller has to let time pass and call again.
    if (!recipe) {
      dispatch(overviewActionCreators.getOverviewRecipe(recipeId));
      return false;
    }
    // A session that is already active is kept, so coming back goes on at the step where it was.
    if (!read(guided.isRecipeActiveSelector)) {
      const deviceTypes = getRecipeModels(recipe);
      const numberOfSteps = recipe.steps.length;
      dispatch(actions.createGuidedSession({ recipeId, deviceTypes, numberOfSteps }));
    }
    // A page that is opened anew remembers nothing, so a step that is still due is sent again.
    sent = '';
    askedAt = -1;
    wasAskedAt = -1;
    dispatch(actions.setForegroundRecipeId(recipeId));
    return true;
  }

  /** When asked whether the cook shall end, the person lets it go on. */
  function goOn(): boolean {
    const button = look();
    // A press that would first ask about ending the cook is left out, and counts as not pressed.
    const canPress = button.canPress && !button.asks;
    if (canPress) press(button.variant);
    // Done whether or not the button was pressed, because the recipe may be waiting for the food.
    // A probe that already has some is left alone.
    if (probe && !probe.food) probe.put({ food: 'steak', place: 'grill' });
    return canPress;
  }

  return {
    look,
    start,
    // One sign for each entry: two done and one open give "xx.". Undefined where there is no
    // progress yet.
    progress: () =>
      read(guided.guidedCookingProgressSelector)
        ?.map((isDone) => (isDone ? 'x' : '.'))
        .join(''),
    /** Begins the recipe, or comes back to it. Gives whether its page is there. */
    show,
    async open() {
      // Each failed show is followed by a pass of 2. The error comes at turn 11, so after twelve
      // tries and 22 of waiting.
      for (let turn = 0; !show(); turn += 1) {
        if (turn > 10) throw new Error(`There is no recipe "${recipeId}"`);
        await pass(2);
      }
      await pass(2);
    },
    /** Presses the button, if there is one. */
    goOn,
    /** Does the next thing. */
    async act() {
      const isPressed = goOn();
      await pass(2);
      // Comes after a pass, so that the appliance can have taken the command and be waiting for
      // its key.
      start();
      // After a press the next turn follows soon, 3 in all; with nothing to press it takes 12,
      // which gives the cook time to get on.
      await pass(isPressed ? 1 : 10);
    },
  };
}
