import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { CTAVariantEnum as CTA, type CTAVariant, ModalVariantEnum } from '@/state/guidedCooking/model';

const { STANDBY, DONE, PENDING_COOKING, BUILD_PRESSURE, COOKING, RELEASE_PRESSURE } = OPERATING_STATE;

/**
 * Everything that determines the page's button. Fields about a step mean the recipe's current step, unless they say
 * otherwise.
 */
interface CTAInputs {
  /** Whether the page was opened at a chosen step, and the user still has to confirm the start there. */
  isJumpStart: boolean;
  isCurrentlyLinking: boolean;
  /** Whether the user has chosen an appliance that isn't linked yet. */
  showConnectingText: boolean;
  /** Whether an appliance was linked a moment ago. */
  showLinkedText: boolean;
  isLinkedToGuidedCooking: boolean;
  shouldBeLinkedToGuidedCooking: boolean;
  shouldLookAheadLinkToGuidedCooking: boolean;
  /** Index of the shown step. -1 if that isn't the recipe's current step. */
  currentIndex: number;
  progressIndex: number;
  /** Whether a step was just completed and the page is still scrolling to the next one. */
  markAsCompleteLoading: boolean;
  /** Whether the cooker didn't start or has lost its cook, so that the user can send the step again. */
  showSendButton: boolean;
  operatingState: number;
  /** Whether a probe should already be monitoring the food, but isn't. */
  isProbeDue: boolean;
  isOptionalTimerStep: boolean;
  timer: GuidedTimer | undefined;
  optionalTimerFinished: boolean | undefined;
  snapCarouselLoading: boolean;
  isSmartStep: boolean;
  isPressureCookingStep: boolean;
  /** Whether the step's section includes searing. */
  isSearSauteStep: boolean;
  isLastStep: boolean;
}

/** Returns what the page's button does. The first matching rule wins. */
export function getCTAVariant(inputs: CTAInputs): CTAVariant {
  const { isLinkedToGuidedCooking: isLinked, operatingState, timer } = inputs;
  const isPending = operatingState === PENDING_COOKING;
  const canStartTimer =
    inputs.isOptionalTimerStep && !timer && !inputs.optionalTimerFinished && !inputs.snapCarouselLoading;
  const rules: [boolean, CTAVariant][] = [
    [inputs.isJumpStart, CTA.JUMP_START],
    [inputs.isCurrentlyLinking || (inputs.showConnectingText && isLinked), CTA.CONNECTING],
    [inputs.showLinkedText, CTA.CONNECTED],
    [inputs.shouldBeLinkedToGuidedCooking && !isLinked, CTA.NOT_LINKED],
    [inputs.shouldLookAheadLinkToGuidedCooking, CTA.LOOK_AHEAD_LINK],
    [inputs.currentIndex !== inputs.progressIndex && !inputs.markAsCompleteLoading, CTA.BACK_TO_CURRENT],
    [inputs.showSendButton && !isPending, CTA.TRY_AGAIN],
    [isPending, CTA.SLIDE_TO_SKIP],
    [inputs.isProbeDue, CTA.EXECUTE_MISSED_ACTIONS],
    [canStartTimer, CTA.START_TIMER],
    [!!timer, CTA.PROGRESS],
    [inputs.isSmartStep && !inputs.isPressureCookingStep && !inputs.isSearSauteStep, CTA.SET_UNIT],
    [inputs.isLastStep, CTA.LAST_STEP],
  ];
  return rules.find(([holds]) => holds)?.[1] ?? CTA.NEXT;
}

interface ButtonText {
  variant: CTAVariant;
  deviceName?: string;
  /** Models that the step's section and the next step's section need. */
  modelNumber?: string;
  nextStepModelNumber?: string;
  isSetDonenessStep?: boolean;
}

const selectText = (modelNumber = '') =>
  thermometerTypes.includes(modelNumber) ? 'SELECT A PROBE' : 'SELECT A COOKER';

const fixedTexts = {
  [CTA.JUMP_START]: 'START HERE',
  [CTA.CONNECTING]: 'SELECTING...',
  [CTA.BACK_TO_CURRENT]: 'BACK TO CURRENT',
  [CTA.TRY_AGAIN]: 'TRY AGAIN',
  [CTA.SLIDE_TO_SKIP]: 'SLIDE TO SKIP STAGE',
  [CTA.SLIDE_TO_END]: 'SLIDE TO END FUNCTION',
  [CTA.SET_UNIT]: 'SET UNIT',
  [CTA.LAST_STEP]: 'END THIS RECIPE',
  [CTA.START_TIMER]: 'START TIMER',
  [CTA.EXECUTE_MISSED_ACTIONS]: 'START',
  [CTA.SET_DONENESS]: 'NEXT',
  [CTA.PROGRESS]: 'NEXT',
  [CTA.READ_ON]: 'NEXT',
};

export function getCTAButtonText({ variant, deviceName = '', ...step }: ButtonText): string {
  switch (variant) {
    case CTA.CONNECTED:
      return `SELECTED ${deviceName}`;
    case CTA.NOT_LINKED:
      return selectText(step.modelNumber);
    case CTA.LOOK_AHEAD_LINK:
      return `NEXT: ${selectText(step.nextStepModelNumber)}`;
    case CTA.NEXT:
      return step.isSetDonenessStep ? 'NEXT: SELECT DONENESS' : 'NEXT';
    default:
      return fixedTexts[variant];
  }
}

/** Variants that link an appliance, or start something on it. */
const starting: readonly CTAVariant[] = [
  CTA.JUMP_START,
  CTA.NOT_LINKED,
  CTA.LOOK_AHEAD_LINK,
  CTA.SET_UNIT,
  CTA.START_TIMER,
  CTA.EXECUTE_MISSED_ACTIONS,
];

export const shouldCTADisabled = ({ variant }: { variant: CTAVariant }): boolean =>
  variant === CTA.CONNECTING || variant === CTA.CONNECTED;

export function getCTAButtonColor({ variant }: { variant: CTAVariant }) {
  if (shouldCTADisabled({ variant })) return 'lowEmphasis' as const;
  return starting.includes(variant) ? ('primary' as const) : ('neutral' as const);
}

export const getCTAButtonVariant = ({ variant }: { variant: CTAVariant }) =>
  variant === CTA.SET_UNIT ? ('outlined' as const) : ('contained' as const);

/** A number for cookers, a name for ovens. */
type CookingMethodNumber = number | string | undefined;

interface ProgressButton {
  CTAVariant: CTAVariant;
  cookingMethod: CookingMethodNumber;
  operatingState: number | undefined;
}
const underPressure: readonly (number | undefined)[] = [BUILD_PRESSURE, COOKING, RELEASE_PRESSURE];

/** Whether to hide the button that fills up with a timer. */
export const shouldDisableProgressButton = ({
  CTAVariant: variant,
  cookingMethod,
  operatingState,
}: ProgressButton): boolean =>
  variant !== CTA.PROGRESS ||
  (cookingMethod === COOKING_METHOD.PRESSURE && underPressure.includes(operatingState));

interface Sending {
  operatingState: number | undefined;
  isPressureCookingStep: boolean;
  markAsCompleteLoading: boolean;
  deleteGuidedSessionLoading: boolean;
  isRecipeFinished: boolean;
  /** Whether the user is being asked whether to try again. */
  showSendButton: boolean;
}

const canSend = (sending: Sending): boolean =>
  (sending.operatingState === STANDBY || sending.operatingState === DONE) &&
  !sending.markAsCompleteLoading &&
  !sending.deleteGuidedSessionLoading &&
  !sending.isRecipeFinished &&
  !sending.showSendButton;

/**
 * Whether to send the section's settings for searing to an idle cooker automatically. Applies from the searing step to
 * the end of the section.
 */
export const shouldSendSearSauteParameters = ({
  searSauteIndex,
  progressIndex,
  ...sending
}: Sending & { searSauteIndex: number; progressIndex: number }): boolean =>
  searSauteIndex !== -1 &&
  searSauteIndex <= progressIndex &&
  !sending.isPressureCookingStep &&
  canSend(sending);

/** Whether to send the step's pressure cook to an idle cooker automatically. */
export const shouldSendPressureCookParameters = (sending: Sending): boolean =>
  sending.isPressureCookingStep && canSend(sending);

const modalTexts: Partial<Record<string, { title: string; description: string }>> = {
  [ModalVariantEnum.JUMP_START]: {
    title: 'JUMP TO THIS STEP?',
    description:
      'This appliance is already running this recipe. Would you like to jump to this step on the recipe?',
  },
  [ModalVariantEnum.END_RECIPE]: {
    title: 'END RECIPE?',
    description: 'Ending the recipe will cause you to lose your progress. Are you sure you want to end?',
  },
};

/** Texts of the question before a jump, or before the recipe ends. */
export const getModalTextObj = ({ variant }: { variant: string | undefined }) => modalTexts[variant ?? ''];
