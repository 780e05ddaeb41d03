import { PREHEAT_COOKING_METHODS } from '@/base/catalogue/cookingFunctions';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import type { useTranslation } from '@/i18n/useTranslation';
import {
  CTAVariantEnum as CTA,
  type CTAVariant,
  SectionPropertiesConditionEnum,
} from '@/state/guidedCooking/model';
import { type StepCookState, stepCookRules } from '@/state/guidedCooking/stepCookState';
import type { ButtonVariant } from '@/ui/design/controls/buttonStyles';

/** State of the oven, as far as the recipe's section depends on it. */
export interface OvenState {
  deviceState?: string;
  /** State of the oven's cook. */
  state?: string;
  /** What the section waits for before it begins. Undefined if nothing. */
  condition?: string;
  isCountingDown: boolean;
}

/** State of the recipe. Fields about a step mean the recipe's current one, unless they say otherwise. */
export interface RecipeState {
  isJumpStart: boolean;
  isLinking: boolean;
  mustBeLinked: boolean;
  isLinked: boolean;
  /** Whether the next section needs an appliance. */
  isLookAhead: boolean;
  /** Whether the page shows the recipe's current step. */
  isShown: boolean;
  /** Whether a step was just completed and the page is still scrolling to the next one. */
  isSettling: boolean;
  isMarking: boolean;
  /** Whether the oven didn't start in time, so that the user can try again. */
  hasFailed: boolean;
  isPendingStart: boolean;
  isTimerStep: boolean;
  /** Whether the step's timer is running or has ended. */
  hasTimer: boolean;
  isScrolling: boolean;
  needsDoneness: boolean;
  isSmart: boolean;
  /** State of the cook that the step needs. Undefined if it needs none. */
  cook?: StepCookState;
  isLastStep: boolean;
}

export function getOvenFlags({ deviceState, state, condition }: OvenState) {
  const isRunning = deviceState === DeviceState.COOKING_SESSION_RUNNING;
  const needsHeat = condition === SectionPropertiesConditionEnum.PreheatDone;
  return {
    isRunning,
    isPreheating: needsHeat && isRunning && state === ApplianceSessionState.PREHEAT,
    isHot: needsHeat && isRunning && state === ApplianceSessionState.PREHEAT_DONE,
    isBlocked: isRunning && state === ApplianceSessionState.ATTENDED_BLOCK,
  };
}

/** Returns what the button does. The first matching rule wins. */
export function getOvenButtonVariant(step: RecipeState, ovenState: OvenState): CTAVariant {
  const oven = getOvenFlags(ovenState);
  const isStartDue = step.cook && stepCookRules[step.cook].buttonAction === 'start';
  // While the page changes steps, the button keeps its text. Otherwise it would flicker.
  const isMoving = step.isScrolling || step.isSettling;
  const isForOven = step.isSmart || isStartDue || oven.isPreheating || oven.isHot;
  const rules: readonly [boolean | undefined, CTAVariant][] = [
    [step.isJumpStart, CTA.JUMP_START],
    [step.isLinking, CTA.CONNECTING],
    [step.mustBeLinked && !step.isLinked, CTA.NOT_LINKED],
    [step.isLookAhead, CTA.LOOK_AHEAD_LINK],
    [!step.isShown && !step.isSettling && !step.isMarking, CTA.BACK_TO_CURRENT],
    [step.hasFailed && !step.isPendingStart, CTA.TRY_AGAIN],
    [step.isPendingStart, CTA.SLIDE_TO_SKIP],
    [step.isTimerStep && !step.hasTimer && !isMoving, CTA.START_TIMER],
    [step.needsDoneness, CTA.SET_DONENESS],
    [isForOven, CTA.SET_UNIT],
    [step.isLastStep, CTA.LAST_STEP],
  ];
  return rules.find(([holds]) => holds)?.[1] ?? CTA.NEXT;
}

const withoutOven: readonly CTAVariant[] = [CTA.NOT_LINKED, CTA.JUMP_START, CTA.BACK_TO_CURRENT];

/** `isBusy`: the last press is still being processed, or the page is scrolling to another step. */
export function isOvenButtonDisabled(variant: CTAVariant, ovenState: OvenState, isBusy: boolean): boolean {
  const { isPreheating, isBlocked } = getOvenFlags(ovenState);
  // Whether the button is disabled until the oven has been started, is hot or has sent its next alert. Heating up only
  // matters to a section that waits for a hot oven.
  const isWaiting = isBlocked || isPreheating || ovenState.isCountingDown;
  return isBusy || (isWaiting && !withoutOven.includes(variant));
}

interface TextOptions {
  t: ReturnType<typeof useTranslation<'components', 'guidedCookingButtons'>>['t'];
  /** Short code for the kind of appliance that the recipe needs, such as SO. */
  shortCode?: string;
  method?: string;
  /** The section's cooking method, if the section begins only when the oven has preheated. */
  preheatMethod?: string;
  isRunning: boolean;
}

/** Returns the button's text. If it is empty, no button is shown. */
export function getOvenButtonText(variant: CTAVariant, { t, ...words }: TextOptions): string {
  const cookingMethod = words.method ?? words.preheatMethod;
  switch (variant) {
    case CTA.JUMP_START:
      return t('startHere');
    case CTA.CONNECTING:
      return t('selecting');
    case CTA.NOT_LINKED:
    case CTA.LOOK_AHEAD_LINK:
      return words.shortCode ? t('selectDevice', { shortCode: words.shortCode }) : '';
    case CTA.BACK_TO_CURRENT:
      return t('backToCurrent');
    case CTA.TRY_AGAIN:
      return t('tryAgain');
    case CTA.START_TIMER:
      return t('startTimer');
    case CTA.SET_UNIT:
      // Check the oven, not the recipe: the oven may have lost power and cooled down.
      if (!words.isRunning && PREHEAT_COOKING_METHODS.includes(cookingMethod)) return t('startPreheat');
      // The step may need no cook. The button then only says "Next".
      return cookingMethod ? t('startCooking', { cookingMethod }) : t('next');
    case CTA.LAST_STEP:
      return t('finish');
    case CTA.SET_DONENESS:
      return t('nextDoneness');
    case CTA.NEXT:
    case CTA.READ_ON:
      return t('next');
    case CTA.CONNECTED:
    case CTA.EXECUTE_MISSED_ACTIONS:
    case CTA.PROGRESS:
    case CTA.SLIDE_TO_SKIP:
    case CTA.SLIDE_TO_END:
      return '';
  }
}

export const CTAButtonVariantMap: Readonly<Record<CTAVariant, ButtonVariant>> = {
  [CTA.JUMP_START]: 'primary',
  [CTA.NOT_LINKED]: 'primary',
  [CTA.LOOK_AHEAD_LINK]: 'primary',
  [CTA.SET_UNIT]: 'primary',
  [CTA.START_TIMER]: 'primary',
  [CTA.EXECUTE_MISSED_ACTIONS]: 'primary',
  [CTA.CONNECTING]: 'tertiary',
  [CTA.CONNECTED]: 'tertiary',
  [CTA.BACK_TO_CURRENT]: 'secondary',
  [CTA.TRY_AGAIN]: 'secondary',
  [CTA.SLIDE_TO_SKIP]: 'secondary',
  [CTA.SLIDE_TO_END]: 'secondary',
  [CTA.LAST_STEP]: 'secondary',
  [CTA.NEXT]: 'secondary',
  [CTA.READ_ON]: 'secondary',
  [CTA.PROGRESS]: 'secondary',
  [CTA.SET_DONENESS]: 'secondary',
};
