/*
 * Checks which state wins when several facts about a probe are true at once, and which appearance
 * the card then gets. Each case starts from a probe without any facts and switches on a few of
 * them. The order of the states is the main subject, so moving an entry in `stateOrder` should
 * make a case fail.
 */
import { expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getAppearance, getDisplayState, type ProbeCardData } from './displayState';

/**
 * Matches no entry of `stateOrder`, so the result would be `standby`. Bluetooth alone doesn't make
 * a probe live, as that also needs `isActive`.
 */
const nothing: ProbeCardData = {
  session: undefined,
  isUsedByOven: false,
  isActive: false,
  isBluetoothAvailable: true,
  isDisconnected: false,
  isOverheat: false,
  isSensorFail: false,
  isInsertionWarning: false,
  isCharging: false,
  isStart: false,
  isFinished: false,
  isResting: false,
  isTapToContinue: false,
  isCalculating: false,
};
const session = { name: 'Ribeye' };
/**
 * The type makes the cook a guided one, and the name marks it as this user's own. With the empty
 * name of the second case the same cook becomes `gcUnavailable`.
 */
const guided = {
  type: COOKING_CATEGORY.GUIDED_COOKING,
  recipeName: 'Prime rib',
};
/**
 * All four faults at once. Cases spread this first and then set `isDisconnected` to false where
 * needed, because a disconnected probe gets the default appearance and, with a cook, hides the
 * other three faults.
 */
const wrong = { isDisconnected: true, isOverheat: true, isSensorFail: true, isInsertionWarning: true };

// Each case also meets the conditions of states that come later in the order. The first matching state must win.
test.each<[state: string, appearance: string, facts: Partial<ProbeCardData>]>([
  ['gcLinked', 'default', { ...wrong, isDisconnected: false, session: guided, isUsedByOven: true }],
  [
    'gcUnavailable',
    'default',
    { isOverheat: true, session: { ...guided, recipeName: '' }, isUsedByOven: true },
  ],
  ['cookingWithOtherDevice', 'default', { ...wrong, isDisconnected: false, session, isUsedByOven: true }],
  ['errorDisconnected', 'default', { ...wrong, session }],
  ['errorOverheat', 'error', { ...wrong, isDisconnected: false, session, isFinished: true }],
  ['errorSensorFail', 'default', { isSensorFail: true, isInsertionWarning: true, session }],
  ['errorInsertionWarning', 'default', { isInsertionWarning: true, isCharging: true, session }],
  ['actionUndockProbe', 'default', { isCharging: true, isStart: true, session }],
  ['actionStart', 'default', { isStart: true, isCalculating: true, session }],
  ['actionFinished', 'complete', { isFinished: true, isResting: true }],
  ['actionFinished', 'complete', { isFinished: true, isCharging: true, session }],
  ['actionResting', 'resting', { isResting: true, isCharging: true, session }],
  ['actionResting', 'resting', { isResting: true, isTapToContinue: true, session }],
  ['actionTapToContinue', 'default', { isTapToContinue: true, isCalculating: true, session }],
  ['cookingCalculating', 'default', { isCalculating: true, isActive: true, session }],
  ['cookingActive', 'default', { isActive: true, session }],
  ['errorOverheatNoSession', 'error', { isOverheat: true, isSensorFail: true, isActive: true }],
  ['errorSensorFailNoSession', 'default', { isSensorFail: true, isInsertionWarning: true, isActive: true }],
  ['liveReading', 'default', { isActive: true, isCalculating: true, isDisconnected: true }],
  ['disconnected', 'default', { isActive: true, isBluetoothAvailable: false, isDisconnected: true }],
  ['charging', 'default', { isActive: true, isCharging: true, isCalculating: true }],
  ['standby', 'default', { isActive: true, isBluetoothAvailable: false, isCalculating: true }],
])('the card has the state %s and the appearance %s for %o', (state, appearance, changes) => {
  // The changes come last so that they override the neutral facts.
  const all = { ...nothing, ...changes };
  const displayState = getDisplayState(all);
  // The appearance is derived from the state found just before, as in a linked state it ignores
  // the flags. For example, an overheated probe with a finished cook gives `errorOverheat` and
  // "error", not "complete", because overheating is tested first.
  expect([displayState, getAppearance(displayState, all)]).toEqual([state, appearance]);
});
