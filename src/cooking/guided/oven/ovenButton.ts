import { PREHEAT_COOKING_METHODS } from '@/base/catalogue/cookingFunctions';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import type { useTranslation } from '@/i18n/useTranslation';
import {
  CTAVariantEnum as CTA,
  type CTAVariant,
  SectionPropertiesConditionEnum,
} from '@/state/guidedCooking/model';
import { type StepCook, stepUses } from '@/state/guidedCooking/stepCook';
import type { ButtonVariant } from '@/ui/design/controls/buttonStyles';

/** What the oven does, as far as the recipe's section asks for it. */
export interface OvenFacts {
  deviceState?: string;
  /** Of its cook. */
  state?: string;
  /** For what the section waits before it begins, if it does. */
  condition?: string;
  /** The oven counts down to the next thing that it says. */
  isCountingDown: boolean;
}

/** Where the recipe stands. Without another word all of it is about the step that is due. */
export interface StepFacts {
  isJumpStart: boolean;
  isLinking: boolean;
  mustBeLinked: boolean;
  isLinked: boolean;
  /** The next section brings in an appliance. */
  isLookAhead: boolean;
  /** The step that is shown is the one that is due. */
  isShown: boolean;
  /** A step was done a moment ago, and the page is on its way to the next. */
  isSettling: boolean;
  isMarking: boolean;
  /** The oven didn't start in time. */
  hasFailed: boolean;
  /** The appliance waits for its own key. */
  isPendingStart: boolean;
  isTimerStep: boolean;
  /** Its timer runs, or is over. */
  hasTimer: boolean;
  isScrolling: boolean;
  /** Somebody still has to choose the doneness. */
  needsDoneness: boolean;
  isSmart: boolean;
  /** What has become of the cook that the step needs, if it does. */
  cook?: StepCook;
  isLastStep: boolean;
}

export function judgeOven({ deviceState, state, condition }: OvenFacts) {
  const isRunning = deviceState === DeviceState.COOKING_SESSION_RUNNING;
  const needsHeat = condition === SectionPropertiesConditionEnum.PreheatDone;
  return {
    isRunning,
    isPreheating: needsHeat && isRunning && state === ApplianceSessionState.PREHEAT,
    isHot: needsHeat && isRunning && state === ApplianceSessionState.PREHEAT_DONE,
    isBlocked: isRunning && state === ApplianceSessionState.ATTENDED_BLOCK,
  };
}

/** What the button is for. The first rule that holds wins. */
export function getOvenVariant(step: StepFacts, facts: OvenFacts): CTAVariant {
  const oven = judgeOven(facts);
  const isDue = step.cook && stepUses[step.cook].offers === 'start';
  const isForOven = step.isSmart || isDue || oven.isPreheating || oven.isHot;
  const rules: readonly [boolean | undefined, CTAVariant][] = [
    [step.isJumpStart, CTA.JUMP_START],
    [step.isLinking, CTA.CONNECTING],
    [step.mustBeLinked && !step.isLinked, CTA.NOT_LINKED],
    [step.isLookAhead, CTA.LOOK_AHEAD_LINK],
    [!step.isShown && !step.isSettling && !step.isMarking, CTA.BACK_TO_CURRENT],
    [step.hasFailed && !step.isPendingStart, CTA.TRY_AGAIN],
    [step.isPendingStart, CTA.SLIDE_TO_SKIP],
    [step.isTimerStep && !step.hasTimer && !step.isScrolling, CTA.START_TIMER],
    [step.needsDoneness, CTA.SET_DONENESS],
    [isForOven, CTA.SET_UNIT],
    [step.isLastStep, CTA.LAST_STEP],
  ];
  return rules.find(([holds]) => holds)?.[1] ?? CTA.NEXT;
}

/** The buttons that ask nothing of the oven. */
const withoutOven: readonly CTAVariant[] = [CTA.NOT_LINKED, CTA.JUMP_START, CTA.BACK_TO_CURRENT];

/** `isBusy`: the recipe works on the last press, or the page is on its way to another step. */
export function isOvenButtonDisabled(variant: CTAVariant, facts: OvenFacts, isBusy: boolean): boolean {
  const { isPreheating, isBlocked } = judgeOven(facts);
  // Once the oven is hot the steps of a section that waited for it go on by this button like all others.
  const isWaiting = isBlocked || isPreheating || facts.isCountingDown;
  return isBusy || (isWaiting && !withoutOven.includes(variant));
}

interface Words {
  t: ReturnType<typeof useTranslation<'components', 'guidedCookingButtons'>>['t'];
  /** Of the kind of appliance that the recipe is for. */
  shortCode?: string;
  method?: string;
  /** Of the cook for whose heat the section waits. */
  preheatMethod?: string;
  isRunning: boolean;
}

/** Without a text there is no button. */
export function getOvenButtonText(variant: CTAVariant, { t, ...words }: Words): string {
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
      // Also where the recipe thinks that the oven is hot: it may have lost its power.
      if (!words.isRunning && PREHEAT_COOKING_METHODS.includes(cookingMethod)) return t('startPreheat');
      // A smart step may belong to no cook.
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
