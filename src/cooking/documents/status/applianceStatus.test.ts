/*
 * Checks the icon, colour, text and flags that cookers and ovens get for their reported states.
 * Cooker rows combine an operating state with a cooking method, since the same state looks
 * different per method. Oven rows combine the cook's state with the state of the device's session.
 * The expected texts are the real English translations, so a changed translation can fail these
 * tests too.
 */
import { expect, test } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { i18n } from '@/i18n/i18n';
import { getCookerLook, getOvenLook } from './applianceStatus';

const t = i18n.bind('portal', 'guidedCooking');

/**
 * Using the names of the codes keeps the rows and test titles readable. Each test looks up the
 * number.
 */
type State = keyof typeof OPERATING_STATE;
type Method = keyof typeof COOKING_METHOD;

const hot = 'textDestructiveSecondary';
test.each<[State, Method, string, string, string, boolean]>([
  ['PREHEATING', 'PRESSURE', 'cooker', 'textPrimary', 'Preheating', true],
  ['BUILD_PRESSURE', 'PRESSURE', 'cooker', 'textPrimary', 'Building Pressure', true],
  ['COOKING', 'PRESSURE', 'cooker', hot, 'Pressure', true],
  ['COOKING', 'SLOW_COOK', 'slowCook', 'textPrimary', 'Slow Cook', true],
  ['COOKING', 'DEHYDRATE', 'cooker', 'textPrimary', 'Cooking', true],
  ['COOKING', 'SEAR_SAUTE', 'pause', hot, '', true],
  ['STOP', 'SEAR_SAUTE', 'play', 'textPrimary', '', true],
  ['STOP', 'STEAM', 'cooker', 'textPrimary', 'Paused', true],
  ['KEEP_WARM', 'SLOW_COOK', 'keepWarm', hot, 'Keep Warm', true],
  ['DONE', 'PRESSURE', 'cooker', 'textPrimary', 'Done', false],
  ['STANDBY', 'PRESSURE', 'cooker', 'textPrimary', '', false],
])(
  'a cooker in state %s with method %s shows the icon "%s" in %s and the text "%s"',
  (state, method, icon, iconColor, text, isCooking) => {
    const cooker = { operatingState: OPERATING_STATE[state], cookingMethod: COOKING_METHOD[method] };
    // Fields that aren't listed, such as `canPauseResume`, aren't checked here.
    expect(getCookerLook(cooker, t)).toMatchObject({ icon, iconColor, statusText: text, isCooking });
  },
);

test('only a pan that is searing without an error can be paused', () => {
  // Returns the switch and the pause flag as a pair, with no error unless one is given.
  const read = (state: State, method: Method, operatingError = 0) => {
    const cooker = { operatingState: OPERATING_STATE[state], cookingMethod: COOKING_METHOD[method] };
    const { shouldShowSwitch, isPaused } = getCookerLook({ ...cooker, operatingError }, t);
    return [shouldShowSwitch, isPaused];
  };
  expect(read('COOKING', 'SEAR_SAUTE')).toEqual([true, false]);
  // A stopped pan keeps its switch, since the user needs it to resume.
  expect(read('STOP', 'SEAR_SAUTE')).toEqual([true, true]);
  expect(read('COOKING', 'SEAR_SAUTE', 3)).toEqual([false, false]);
  expect(read('STANDBY', 'SEAR_SAUTE')).toEqual([false, false]);
  // Stopped steaming has the text "Paused" in the table above, yet `isPaused` stays false because
  // it is reserved for searing.
  expect(read('STOP', 'STEAM')).toEqual([false, false]);
});

// The last row has a state of cooking in a session that is over: the text remains "Cooking", but
// both flags are false.
test.each([
  ['PREHEAT', 'RUNNING', 'Preheat', true, false],
  ['PREHEAT_DONE', 'RUNNING', 'Insert Food', false, true],
  ['COOKING', 'RUNNING', 'Cooking', true, false],
  ['PAUSE', 'RUNNING', 'Paused', false, true],
  ['DONE', 'RUNNING', 'Cook Complete', false, true],
  ['COOKING', 'OVER', 'Cooking', false, false],
])('an oven in state %s with its cook %s shows "%s"', (state, cook, statusText, isCooking, isWaiting) => {
  const oven = { state: `APPL_STATE_${state}`, deviceState: `DEV_STATE_COOKING_SESSION_${cook}` };
  expect(getOvenLook(oven, t)).toMatchObject({ statusText, isCooking, isWaiting });
});
