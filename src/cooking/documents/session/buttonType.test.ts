import { expect, test } from 'vitest';
import { type ButtonFacts, type ButtonType, getButtonType } from './buttonType';

/** A step in the middle, done by hand, of a recipe whose appliance has nothing to do. */
const handStep: ButtonFacts = {
  isOnScreen: true,
  isLastStep: false,
  isLinked: true,
  isWaiting: false,
  isFoodAwaited: false,
  isFree: true,
  hasProbe: false,
  isProbeCooking: false,
  isRestDue: false,
  hasIdleTimer: false,
};

test.each<[string, Partial<ButtonFacts>, ButtonType]>([
  ['a step by hand', {}, 'next'],
  ['a step by hand without an appliance', { isLinked: false }, 'next'],
  ['a timer', { hasIdleTimer: true }, 'start_timer'],
  ['the last step', { isLastStep: true }, 'done'],
  ['the last step’s timer', { isLastStep: true, hasIdleTimer: true }, 'start_timer'],
  [
    'another page, whatever waits',
    { isOnScreen: false, isWaiting: true, isLastStep: true },
    'back_to_current',
  ],
  ['an appliance’s step', { cook: 'appliance', hasIdleTimer: true }, 'start_cooking'],
  ['an appliance’s step without one', { cook: 'appliance', isLinked: false }, 'link_device'],
  ['an appliance that waits for its key', { cook: 'appliance', isFree: false, isWaiting: true }, 'waiting'],
  ['a hot oven, at whichever step', { isFoodAwaited: true, hasIdleTimer: true }, 'insert_food'],
  ['food that a hub has called', { isRestDue: true, hasIdleTimer: true, isLastStep: true }, 'off_heat'],
  ['an appliance that is busy', { cook: 'appliance', isFree: false, hasIdleTimer: true }, 'start_timer'],
  ['a busy appliance at the end', { cook: 'appliance', isFree: false, isLastStep: true }, 'done'],
  ['a probe’s step', { cook: 'probe', hasProbe: true }, 'start_cooking'],
  ['a probe’s step without a hub', { cook: 'probe', isLinked: false }, 'link_device'],
  ['a probe’s step without a probe', { cook: 'probe' }, 'next'],
  ['a probe that cooks', { cook: 'probe', hasProbe: true, isProbeCooking: true }, 'next'],
])('%s', (_, facts, type) => {
  expect(getButtonType({ ...handStep, ...facts })).toBe(type);
});
