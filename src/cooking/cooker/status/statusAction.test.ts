/*
 * Checks which action getStatusAction offers for a given status, above all when several conditions
 * hold at once. Every case starts from the same idle cooker and overrides a few fields; the hub
 * cases also switch the category. Undefined is an expected result too: it means that the banner
 * offers no action.
 */
import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { getStatusAction, type StatusAction, type StatusActionData } from './statusAction';

/**
 * All fields are set so that no check before the last one applies, which leads to 'setCook'. A new
 * required field needs a neutral value here.
 */
const idle: StatusActionData = {
  categoryId: '2',
  hasTimeDrift: false,
  appUpdateNeeded: false,
  clientStatus: 'connected',
  isConnected: true,
  otaStatus: null,
  operatingState: State.STANDBY,
  isRunning: false,
  hasSession: false,
  isLinked: false,
  isGuidedHere: false,
  showEndCook: true,
  hasProbes: true,
};
/**
 * Only the category differs. The checks for clock, reconnecting and cooking apply to cookers
 * alone, so a hub skips them.
 */
const hub = { ...idle, categoryId: '3' };
const isRunning = { operatingState: State.COOKING, isRunning: true };
const guest = { showEndCook: false };
/**
 * A recipe is linked, but isGuidedHere stays false from the idle data, so the recipe belongs to
 * another phone.
 */
const elsewhere = { ...isRunning, isLinked: true };
const offline = { clientStatus: 'disconnected', isConnected: false } as const;

// An update in progress (1) blocks actions only while nothing is cooking, so a running cook still
// gives 'endCook'. A failed update (-4) is checked before the cook, so there the result is
// 'retryUpdate' even while cooking.
test.each<[string, Partial<StatusActionData>, StatusAction | undefined]>([
  ['a wrong clock comes first', { hasTimeDrift: true, ...offline }, 'explainClock'],
  ['an outdated app', { appUpdateNeeded: true, ...offline }, 'updateApp'],
  ['no connection to the cloud', offline, 'connectCloud'],
  ['an app that is connecting to the cloud', { clientStatus: 'connecting', isConnected: false }, 'reconnect'],
  ['a finished cook hides a failed update', { operatingState: State.DONE, otaStatus: -1 }, 'closeCook'],
  ['a failed update', { otaStatus: -4, ...isRunning }, 'retryUpdate'],
  ['an update that the cooker has aborted', { otaStatus: 768 }, 'retryUpdate'],
  ['a finished update', { otaStatus: 0 }, 'confirmUpdate'],
  ['nothing happens during an update', { otaStatus: 1, isConnected: false }, undefined],
  ['a cook can be ended even during an update', { otaStatus: 1, ...isRunning }, 'endCook'],
  [
    'a preheated cooker continues with the food',
    { operatingState: State.PREHEAT_DONE, hasSession: true },
    'goOn',
  ],
  ['a cook with a session in the app', { ...isRunning, hasSession: true }, 'askToEnd'],
  ['a cook that only the cooker knows about', isRunning, 'endCook'],
  ["another phone's recipe isn't ended without a question", elsewhere, undefined],
  ["this phone's recipe", { ...elsewhere, isGuidedHere: true }, 'endCook'],
  ['an idle cooker', {}, 'setCook'],
  ['a cooker that hasn’t reported yet may be cooking', { operatingState: undefined }, undefined],
  ["a guest can't end a cook", { ...isRunning, ...guest }, undefined],
  ["a guest can't continue a preheated cook", { operatingState: State.PREHEAT_DONE, ...guest }, undefined],
  ['a guest can start a new cook after a finished one', { operatingState: State.DONE, ...guest }, 'setCook'],
  [
    "a guest can't use a cooker that is linked to a recipe",
    { operatingState: State.DONE, isLinked: true, ...guest },
    undefined,
  ],
  ['a hub while the clock is wrong', { ...hub, hasTimeDrift: true, hasProbes: false }, 'registerProbes'],
  ['a hub with probes', { ...hub, isConnected: false }, undefined],
  ['a hub without a connection to the cloud', { ...hub, ...offline }, 'connectCloud'],
  ['an oven', { ...idle, categoryId: '4' }, undefined],
])('action when the status banner is pressed: %s', (_, changes, step) => {
  // Merges into a new object, so no case can affect the next one through the shared data.
  expect(getStatusAction({ ...idle, ...changes })).toBe(step);
});
