/*
 * Checks which text and which style a card gets when several flags are set at once.
 */
import { expect, test } from 'vitest';
import { getCardAppearance, getCardStatus } from './minimizedCard';

// In the rows with two flags, the expected values show which flag has priority. Overheating with a
// failed sensor is the case in which text and style follow different flags.
test.each([
  [{}, undefined, 'default'],
  [{ isTapToContinue: true }, 'notificationCategoryShortDisplayText', 'action'],
  [{ isResting: true, isTapToContinue: true }, 'resting', 'action'],
  [{ isFinished: true, isResting: true }, 'cookComplete', 'action'],
  [{ isStart: true, isFinished: true }, 'placeFood', 'action'],
  [{ isInsertionWarning: true, isStart: true }, 'insertionWarningShort', 'warning'],
  [{ isSensorFail: true, isInsertionWarning: true }, 'sensorFail', 'warning'],
  [{ isOverheat: true, isStart: true }, 'overheatShort', 'error'],
  [{ isOverheat: true, isSensorFail: true }, 'overheatShort', 'warning'],
  [{ isDisconnected: true, isOverheat: true }, 'disconnected', 'disconnected'],
])('a card for %o has the text %s and the style %s', (cook, text, appearance) => {
  expect([getCardStatus(cook)?.text, getCardAppearance(cook)]).toEqual([text, appearance]);
});
