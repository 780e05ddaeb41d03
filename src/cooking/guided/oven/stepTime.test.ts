/*
 * Checks `canPause` and `canAdd` of getToolbarTimer for a step's timer, with the oven running and
 * on standby. Each row gives the timer, the oven's state, its cook's state and the expected pair
 * [canPause, canAdd].
 */
import { expect, test } from 'vitest';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { getToolbarTimer } from './stepTime';

const { COOKING_SESSION_RUNNING: running, STANDBY: standby } = DeviceState;
const ovenTimer = { timerId: 'bake', guidedId: 'rolls', smart: true, pause: true };
/**
 * Without `smart` the timer doesn't depend on a cook, so it can be changed on standby.
 */
const phoneTimer = { ...ovenTimer, smart: false };

test.each([
  ['that the oven counts', ovenTimer, running, ApplianceSessionState.COOKING, [false, true]],
  [
    'that is paused until the user turns the tray',
    ovenTimer,
    running,
    ApplianceSessionState.PAUSE,
    [false, true],
  ],
  ['whose oven no longer has a cook', ovenTimer, standby, undefined, [false, false]],
  ['that only the phone counts', phoneTimer, standby, undefined, [true, true]],
])('whether a time %s can be paused and changed', (_, timer, deviceState, state, can) => {
  const { canPause, canAdd } = getToolbarTimer({ timer, deviceState, state });
  expect([canPause, canAdd]).toEqual(can);
});
