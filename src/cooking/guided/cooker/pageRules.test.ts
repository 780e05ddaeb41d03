/*
 * Checks the rules that decide what a guided cooking page offers: the button's variant and text,
 * the cook sent to an idle cooker, stage texts and videos, and remaining times. The rules take
 * plain objects, so no store or rendering is involved. The larger tables spread a few changed
 * fields over a neutral base object, so changing a base value shifts the meaning of the rows built
 * on it.
 */
import { describe, expect, test } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import type { RecipeStep } from '@/state/recipe/types';
import {
  getMagicStackContent,
  getMagicStackVideo,
  shouldSetMagicStackGuidedId,
} from '../shared/applianceStage';
import {
  getActiveTimerPercentage,
  getKeepWarmTime,
  getOptionalTimerObj,
  shouldShowKeepWarm,
} from '../shared/stepTimes';
import {
  getCTAButtonText,
  getCTAVariant,
  shouldSendPressureCookParameters,
  shouldSendSearSauteParameters,
} from './cta';

const { STANDBY, COOKING, BUILD_PRESSURE, RELEASE_PRESSURE, KEEP_WARM, PENDING_COOKING } = OPERATING_STATE;

/**
 * Neutral input that yields "next": the appliance is linked, nothing is loading, and the step
 * looked at is the one in progress (both indexes are 1). Rows with currentIndex 3 look at another
 * step.
 */
const plainStep: Parameters<typeof getCTAVariant>[0] = {
  isJumpStart: false,
  isCurrentlyLinking: false,
  showConnectingText: false,
  showLinkedText: false,
  isLinkedToGuidedCooking: true,
  shouldBeLinkedToGuidedCooking: true,
  shouldLookAheadLinkToGuidedCooking: false,
  currentIndex: 1,
  progressIndex: 1,
  markAsCompleteLoading: false,
  showSendButton: false,
  operatingState: STANDBY,
  isProbeDue: false,
  isOptionalTimerStep: false,
  timer: undefined,
  optionalTimerFinished: undefined,
  snapCarouselLoading: false,
  isSmartStep: false,
  isPressureCookingStep: false,
  isSearSauteStep: false,
  isLastStep: false,
};
const timer = { timerId: 'timer' };

// Several rows set more than one flag to fix which one wins. For example, showSendButton with a
// timer gives "tryAgain", not "progress", and a due probe outranks an optional timer step but
// yields to showSendButton. Flags that look redundant in a row are there for this order.
test.each<[string, Partial<typeof plainStep>]>([
  ['next', {}],
  ['jumpStart', { isJumpStart: true, isCurrentlyLinking: true, currentIndex: 3 }],
  ['connecting', { isCurrentlyLinking: true, isLinkedToGuidedCooking: false }],
  ['connecting', { showConnectingText: true, showLinkedText: true }],
  ['notLinked', { showConnectingText: true, isLinkedToGuidedCooking: false }],
  ['connected', { showLinkedText: true, currentIndex: 3 }],
  ['lookAheadLink', { shouldLookAheadLinkToGuidedCooking: true, currentIndex: 3 }],
  ['BackToCurrent', { currentIndex: 3, showSendButton: true, timer }],
  ['next', { currentIndex: 3, markAsCompleteLoading: true }],
  ['tryAgain', { showSendButton: true, timer }],
  ['slideToSkip', { showSendButton: true, operatingState: PENDING_COOKING }],
  ['executeMissedActions', { isProbeDue: true, isOptionalTimerStep: true, isLastStep: true }],
  ['tryAgain', { isProbeDue: true, showSendButton: true }],
  ['startTimer', { isOptionalTimerStep: true, isLastStep: true }],
  ['progress', { isOptionalTimerStep: true, timer }],
  ['lastStep', { isOptionalTimerStep: true, optionalTimerFinished: true, isLastStep: true }],
  ['next', { isOptionalTimerStep: true, snapCarouselLoading: true }],
  ['setUnit', { isSmartStep: true, isLastStep: true }],
  ['next', { isSmartStep: true, isPressureCookingStep: true }],
  ['next', { isSmartStep: true, isSearSauteStep: true }],
])('the button’s variant is "%s" for %o', (variant, change) => {
  expect(getCTAVariant({ ...plainStep, ...change })).toBe(variant);
});

// The variant alone doesn't settle the text: "notLinked" asks for a probe when given a hub's
// model, and "next" mentions doneness only with isSetDonenessStep.
test.each<[string, Parameters<typeof getCTAButtonText>[0]]>([
  ['SELECT A COOKER', { variant: 'notLinked', modelNumber: '' }],
  ['SELECT A PROBE', { variant: 'notLinked', modelNumber: 'TV12-1-HUB' }],
  ['SELECTED Big pot', { variant: 'connected', deviceName: 'Big pot' }],
  ['NEXT: SELECT DONENESS', { variant: 'next', isSetDonenessStep: true }],
  ['NEXT', { variant: 'setDoneness' }],
  ['START', { variant: 'executeMissedActions', modelNumber: 'TV12-1-HUB' }],
])('the button says "%s" for %o', (text, button) => {
  expect(getCTAButtonText(button)).toBe(text);
});

describe('which cook is sent to an idle cooker automatically', () => {
  // Searing is at index 1 and progress at 2, so the unchanged base counts as searing already
  // begun. The cast to number lets a row replace STANDBY with another state.
  const idle = {
    operatingState: STANDBY as number,
    isPressureCookingStep: false,
    markAsCompleteLoading: false,
    deleteGuidedSessionLoading: false,
    isRecipeFinished: false,
    showSendButton: false,
    searSauteIndex: 1,
    progressIndex: 2,
  };
  test.each<[string, Partial<typeof idle>, 'sear' | 'pressure' | 'nothing']>([
    ['after searing has begun', {}, 'sear'],
    ['before searing has begun', { progressIndex: 0 }, 'nothing'],
    ['during pressure cooking, in a section that also sears', { isPressureCookingStep: true }, 'pressure'],
    ['while the cooker is cooking', { operatingState: COOKING }, 'nothing'],
    ['when the recipe is over', { isPressureCookingStep: true, isRecipeFinished: true }, 'nothing'],
    [
      'while the user is asked to try again',
      { isPressureCookingStep: true, showSendButton: true },
      'nothing',
    ],
  ])('%s', (_, change, sent) => {
    const sending = { ...idle, ...change };
    // Both rules run for each row, so a row also proves that the other cook isn't sent. In the
    // pressure row the indexes still say that searing has begun, yet the pair must be [false,
    // true].
    expect([shouldSendSearSauteParameters(sending), shouldSendPressureCookParameters(sending)]).toEqual([
      sent === 'sear',
      sent === 'pressure',
    ]);
  });
});

test('the stages of a pressure cook have texts and videos', () => {
  const properties = { estimated_build_pressure_time: 150, pres_level: 1, pres_release: 2 };
  const step = { actions: [{ command: 'mc_pc', properties }] } as RecipeStep;
  // Object.values drops the field names, so the expectations depend on the title being built
  // before the detail line.
  const getStageTexts = (operatingState: number, shown = step) =>
    Object.values(
      getMagicStackContent({
        step: shown,
        operatingState,
        cookingMethod: COOKING_METHOD.PRESSURE,
        presLevel: undefined,
      }),
    );
  // 150 / 60 = 2.5 is shown as 2 minutes, so the fraction is dropped.
  expect(getStageTexts(BUILD_PRESSURE)).toEqual(['BUILDING PRESSURE', 'Approximate time: 2 minutes']);
  // A step without actions must still give a text, not throw.
  expect(getStageTexts(BUILD_PRESSURE, {} as RecipeStep)[1]).toBe('Approximate time: Less than 60 minutes');
  expect(getStageTexts(RELEASE_PRESSURE)).toEqual(['PRESSURE RELEASING', 'Release Method: Natural']);
  expect(getStageTexts(STANDBY)).toEqual(['', '']);

  const videoArray = [
    { id: '0', video: 'quick' },
    { id: '2', video: 'natural' },
  ];
  const getVideo = (operatingState: number, presRelease: number) =>
    getMagicStackVideo({ videoArray, operatingState, presRelease });
  // The release video is found by id: presRelease 2 matches id '2', while 1 has no entry and gives
  // an empty string. During cooking, presRelease 2 doesn't lead to the "natural" video.
  expect([getVideo(COOKING, 2), getVideo(RELEASE_PRESSURE, 2), getVideo(RELEASE_PRESSURE, 1)]).toEqual([
    'quick',
    'natural',
    '',
  ]);

  const isShown = (operatingState: number, cookingMethod: number) =>
    shouldSetMagicStackGuidedId({ operatingState, cookingMethod });
  expect(isShown(COOKING, COOKING_METHOD.SEAR_SAUTE)).toBe(false);
  expect(isShown(COOKING, COOKING_METHOD.STEAM)).toBe(true);
});

test('the remaining times of timers and of keeping warm are right at any moment, even after their end', () => {
  const running = { timerId: 'timer', duration: 60_000, endTimestamp: 100_000 };
  expect(getActiveTimerPercentage({ timer: running, timestamp: 70_000 })).toBe(0.5);
  // 1.5 seconds past the end is rounded down to -2; the value isn't held at 0.
  expect(getOptionalTimerObj({ timer: running, timestamp: 101_500 }).remainingTime).toBe(-2);
  const paused = { ...running, pause: true, frozenRemainingTime: 15_900 };
  // A paused timer counts from its frozen time, not the clock: 15,900 of 60,000 ms are left, so 1
  // - 0.265 = 0.735 is the share already elapsed.
  expect(getActiveTimerPercentage({ timer: paused, timestamp: 90_000 })).toBeCloseTo(0.735);
  expect(getOptionalTimerObj({ timer: paused, timestamp: 0 })).toEqual({ totalTime: 60, remainingTime: 15 });

  const keepWarm = { cookingTime: 600, timestamp: 1000, stateElapsedTime: 100, currentTimestamp: 1_050_000 };
  const state = { operatingState: OPERATING_STATE.KEEP_WARM, operatingError: 0, operatingWarning: 0 };
  // currentTimestamp is in milliseconds, the other values in seconds. The report is 1050 - 1000 =
  // 50 s old and 100 s had elapsed by then, so 600 - 150 = 450 remain.
  expect(getKeepWarmTime({ ...keepWarm, ...state }).remainingTime).toBe(450);
  expect(getKeepWarmTime({ ...keepWarm, ...state, operatingState: STANDBY }).remainingTime).toBe(0);
  const stew = { ...state, cookingMethod: COOKING_METHOD.PRESSURE };
  expect(
    [KEEP_WARM, COOKING].map((operatingState) => shouldShowKeepWarm({ ...stew, operatingState })),
  ).toEqual([true, false]);
});
