import { expect, test, vi } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { deviceRootSaga } from '@/devices/management/deviceRootSaga';
import { deviceActionCreators } from '@/state/device/actions';
import { openAppAtHome } from '@/testing/appAtHome';
import { toasts } from '@/ui/design/toast/toasts';
import { CommandFailure } from '../../../../simulator/appliances/appliance';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import { COOKER } from '../../../../simulator/services/appliances';
import { cookCommandSaga } from './cookCommandSaga';

/** A stew that has cooked for ten minutes. */
async function openKitchen() {
  const app = await openAppAtHome({
    owned: [COOKER],
    families: [processRootSaga, cookCommandSaga, deviceCommandSaga, deviceRootSaga],
  });
  const cooker = app.cloud.kitchen.find(COOKER) as Cooker;
  const state = { cooking_method: 3, cooking_time: 3600, keep_warm: 0, delay_time: 0, temp_level: 1 };
  const { command: _, ...stew } = getSmartCookerCookPayload({
    device: { state },
    isSessionUUIDSupported: true,
  });
  cooker.takeCook(stew);
  cooker.pressStart();
  app.cloud.kitchen.pass(600);
  const sessionId = String(cooker.cook.session_id);
  await app.until(() => app.getState().Process.uniqueProcesses[sessionId]);
  return { ...app, cooker, sessionId };
}

test('a cooker begins its cook anew', async () => {
  const { dispatch, getState, cooker, sessionId, until } = await openKitchen();
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => String(cooker.cook.session_id) !== sessionId);
  expect(cooker.reportState()).toMatchObject({
    operating_state: OPERATING_STATE.COOKING,
    cooking_method: 3,
    cooking_time: 3600,
    state_elapsed_time: 0,
  });
  await until(() => !getState().Process.uniqueProcesses[sessionId]);
  expect(Object.keys(getState().Process.uniqueProcesses)).toEqual([String(cooker.cook.session_id)]);
});

test('a cooker that refuses goes on as it was, and the user hears of it', async () => {
  const { dispatch, cooker, sessionId, until, of } = await openKitchen();
  toasts.hide();
  vi.spyOn(cooker, 'stop').mockImplementation(() => {
    throw new CommandFailure('The lid is jammed');
  });
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => toasts.getShown()?.text1 === 'Command Failed');
  expect(of(deviceActionCreators.deviceSetBulk.type)).toHaveLength(1);
  expect([cooker.state, cooker.cook.session_id]).toEqual(['cooking', sessionId]);
});
