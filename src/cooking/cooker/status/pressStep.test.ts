/*
 * Checks the priority of getPressStep with a table of situations. Each row names a situation,
 * changes some facts of an idle, connected cooker, and gives the expected step or undefined. The
 * fragments below are spread into the rows, so that a row shows only what matters to it.
 */
import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { getPressStep, type PressFacts, type PressStep } from './pressStep';

/**
 * A cooker that has reported, is free and may be controlled by the user. Unchanged, it gives
 * 'setCook', so every other result comes from a row's changes.
 */
const idle: PressFacts = {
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
const hub = { ...idle, categoryId: '3' };
/**
 * Sets the operating state together with the flag, so it is spread into a row and not passed as
 * the flag itself.
 */
const isRunning = { operatingState: State.COOKING, isRunning: true };
const guest = { showEndCook: false };
const elsewhere = { ...isRunning, isLinked: true };
/**
 * Without "as const" the status would widen to string and no longer fit the type of the facts.
 */
const offline = { clientStatus: 'disconnected', isConnected: false } as const;

// Several rows combine two conditions to pin down which comes first. With DONE and -1, for
// example, the finished cook is checked before the failed update, so the result is 'closeCook'.
test.each<[string, Partial<PressFacts>, PressStep | undefined]>([
  ['a clock that is off comes first', { hasTimeDrift: true, ...offline }, 'explainClock'],
  ['an old app', { appUpdateNeeded: true, ...offline }, 'updateApp'],
  ['a lost cloud', offline, 'connectCloud'],
  ['a cloud that is being called', { clientStatus: 'connecting', isConnected: false }, 'reconnect'],
  ['a cook that is done hides a failed update', { operatingState: State.DONE, otaStatus: -1 }, 'closeCook'],
  ['a failed update', { otaStatus: -4, ...isRunning }, 'retryUpdate'],
  ['an update that the cooker gave up', { otaStatus: 768 }, 'retryUpdate'],
  ['an update that is done', { otaStatus: 0 }, 'confirmUpdate'],
  ['an update that goes on leaves the cooker alone', { otaStatus: 1, isConnected: false }, undefined],
  ['a cook can be ended whatever is said of an update', { otaStatus: 1, ...isRunning }, 'endCook'],
  ['food into the hot water', { operatingState: State.PREHEAT_DONE, hasSession: true }, 'goOn'],
  ['a cook that is followed', { ...isRunning, hasSession: true }, 'askToEnd'],
  ['a cook that only the pot knows', isRunning, 'endCook'],
  ["another phone's recipe isn't ended without a question", elsewhere, undefined],
  ["this phone's recipe", { ...elsewhere, isGuidedHere: true }, 'endCook'],
  ['nothing runs', {}, 'setCook'],
  ['a cooker that has yet to report may be cooking', { operatingState: undefined }, undefined],
  ["a guest doesn't end a cook", { ...isRunning, ...guest }, undefined],
  ["a guest doesn't start one either", { operatingState: State.PREHEAT_DONE, ...guest }, undefined],
  ['a guest may cook after what is done', { operatingState: State.DONE, ...guest }, 'setCook'],
  [
    "a guest leaves a recipe's pot alone",
    { operatingState: State.DONE, isLinked: true, ...guest },
    undefined,
  ],
  ['a hub with a clock that is off', { ...hub, hasTimeDrift: true, hasProbes: false }, 'registerProbes'],
  ['a hub with probes', { ...hub, isConnected: false }, undefined],
  ['a hub without the cloud', { ...hub, ...offline }, 'connectCloud'],
  ['an oven', { ...idle, categoryId: '4' }, undefined],
])('%s', (_, facts, step) => {
  // The row is spread last, so its facts override the idle ones, even where it sets a fact to
  // undefined.
  expect(getPressStep({ ...idle, ...facts })).toBe(step);
});
