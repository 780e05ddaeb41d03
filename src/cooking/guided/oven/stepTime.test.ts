import { expect, test } from 'vitest';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { getTimerUse } from './stepTime';

const { COOKING_SESSION_RUNNING: running, STANDBY: standby } = DeviceState;
const ofOven = { timerId: 'bake', guidedId: 'rolls', smart: true, pause: true };
const ofPhone = { ...ofOven, smart: false };

test.each([
  ['that the oven counts', ofOven, running, ApplianceSessionState.COOKING, [false, true]],
  ['that waits for somebody who turns the tray', ofOven, running, ApplianceSessionState.PAUSE, [false, true]],
  ['whose oven has lost its cook', ofOven, standby, undefined, [false, false]],
  ['of the phone’s own', ofPhone, standby, undefined, [true, true]],
])('a time %s can be paused and changed only where that makes sense', (_, timer, deviceState, state, can) => {
  const { canPause, canAdd } = getTimerUse({ timer, deviceState, state });
  expect([canPause, canAdd]).toEqual(can);
});
