/*
 * Checks getButtonType with a table in which each row changes a few conditions of handStep, whose
 * own result is 'next', and names the expected button. The function returns at the first condition
 * that applies, so rows that set several conditions at once fix the order of its checks.
 */
import { expect, test } from 'vitest';
import { type ButtonConditions, type ButtonType, getButtonType } from './buttonType';

/** A manual step in the middle of a recipe. The appliance is idle. */
const handStep: ButtonConditions = {
  isOnScreen: true,
  isLastStep: false,
  isLinked: true,
  isWaiting: false,
  isFoodAwaited: false,
  canAcceptCook: true,
  hasProbe: false,
  isProbeCooking: false,
  isRestDue: false,
  hasIdleTimer: false,
};

// For example, a busy appliance has canAcceptCook false, so canStart fails and the result falls
// through to 'start_timer' or 'done'. A timer is checked before isLastStep, which is why the last
// step with a timer gives 'start_timer'.
test.each<[string, Partial<ButtonConditions>, ButtonType]>([
  ['a manual step', {}, 'next'],
  ['a manual step without an appliance', { isLinked: false }, 'next'],
  ['a step with a timer', { hasIdleTimer: true }, 'start_timer'],
  ['the last step', { isLastStep: true }, 'done'],
  ['the last step with a timer', { isLastStep: true, hasIdleTimer: true }, 'start_timer'],
  [
    'another page, even while an appliance waits',
    { isOnScreen: false, isWaiting: true, isLastStep: true },
    'back_to_current',
  ],
  ['an appliance’s step', { cook: 'appliance', hasIdleTimer: true }, 'start_cooking'],
  ['an appliance’s step without a linked appliance', { cook: 'appliance', isLinked: false }, 'link_device'],
  [
    'an appliance that waits for its Start button',
    { cook: 'appliance', canAcceptCook: false, isWaiting: true },
    'waiting',
  ],
  ['a preheated oven, at any step', { isFoodAwaited: true, hasIdleTimer: true }, 'insert_food'],
  [
    'food that has to come off the heat',
    { isRestDue: true, hasIdleTimer: true, isLastStep: true },
    'off_heat',
  ],
  ['a busy appliance', { cook: 'appliance', canAcceptCook: false, hasIdleTimer: true }, 'start_timer'],
  [
    'a busy appliance at the last step',
    { cook: 'appliance', canAcceptCook: false, isLastStep: true },
    'done',
  ],
  ['a probe’s step', { cook: 'probe', hasProbe: true }, 'start_cooking'],
  ['a probe’s step without a hub', { cook: 'probe', isLinked: false }, 'link_device'],
  ['a probe’s step without a probe', { cook: 'probe' }, 'next'],
  ['a probe that is already in use', { cook: 'probe', hasProbe: true, isProbeCooking: true }, 'next'],
])('main button for %s', (_, changes, type) => {
  // The row is spread last so that it overrides handStep. Rows without cook stay manual steps,
  // which need no link.
  expect(getButtonType({ ...handStep, ...changes })).toBe(type);
});
