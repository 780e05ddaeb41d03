import { expect, test, vi } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { deviceRootSaga } from '@/devices/management/deviceRootSaga';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { CommandFailure } from '../../../../simulator/appliances/appliance';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import { COOKER } from '../../../../simulator/services/appliances';
import { cookCommandSaga } from './cookCommandSaga';

/** Opens the app with a stew that was started ten minutes ago. */
async function openKitchen(delay_time = 0) {
  const app = await startAppWithAppliances({
    owned: [COOKER],
    families: [processRootSaga, cookCommandSaga, deviceCommandSaga, deviceRootSaga],
  });
  const cooker = app.cloud.kitchen.find(COOKER) as Cooker;
  const state = { cooking_method: 3, cooking_time: 3600, keep_warm: 0, delay_time, temp_level: 1 };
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

test('a cooker restarts its cook', async () => {
  const { dispatch, getState, cooker, sessionId, until } = await openKitchen();
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => cooker.reportState().state_elapsed_time === 0);
  // The session keeps its id, so that users who have joined the cook stay in it.
  expect(cooker.reportState()).toMatchObject({
    session_id: sessionId,
    operating_state: OPERATING_STATE.COOKING,
    cooking_method: 3,
    cooking_time: 3600,
  });
  await until(() => !getState().Process.uniqueProcesses[sessionId]?.isHalted);
  expect(Object.keys(getState().Process.uniqueProcesses)).toEqual([sessionId]);
});

test.each([
  ['is over isn’t repeated', 300, OPERATING_STATE.COOKING, 0],
  ['is still running continues', 3600, OPERATING_STATE.DELAY_START, 50],
])('when a cook starts over, a delay that %s', async (_, delay, state, minutesLeft) => {
  const { dispatch, cooker, sessionId, until } = await openKitchen(delay);
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => cooker.reportState().state_elapsed_time === 0);
  const { operating_state, delay_time } = cooker.reportState();
  expect([operating_state, Math.round(Number(delay_time) / 60)]).toEqual([state, minutesLeft]);
});

test('if the cooker refuses, its cook continues and the user is informed', async () => {
  const { dispatch, cooker, sessionId, until } = await openKitchen();
  const resume = vi.spyOn(cooker, 'resume');
  toasts.hide();
  vi.spyOn(cooker, 'stop').mockImplementation(() => {
    throw new CommandFailure('The lid is jammed');
  });
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => toasts.getShown()?.text1 === 'Command Failed');
  expect(resume).not.toHaveBeenCalled();
  expect([cooker.state, cooker.cook.session_id]).toEqual(['cooking', sessionId]);
});

test('a cook without a cooking time isn’t stopped, as its new one would never end', async () => {
  const { dispatch, getState, cooker, sessionId, until } = await openKitchen();
  const stop = vi.spyOn(cooker, 'stop');
  const show = vi.spyOn(modalPortal, 'show');
  const state = { ...getState().Device.uniqueDevices[COOKER]?.state, cooking_time: 0 };
  const change = { deviceId: COOKER, updates: ['state' as const], values: [state] };
  dispatch(deviceActionCreators.uniqueDeviceUpdateBulk(change));
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => show.mock.calls.some(([name]) => name === 'InfoDrawer'));
  expect(stop).not.toHaveBeenCalled();
  expect([cooker.state, cooker.cook.session_id]).toEqual(['cooking', sessionId]);
});

const rejectCommand = () => {
  throw new CommandFailure('No');
};

test.each<[string, (cooker: Cooker) => void, string]>([
  [
    'continues its cook after it has refused to resume once',
    (cooker) => vi.spyOn(cooker, 'resume').mockImplementationOnce(rejectCommand),
    'cooking',
  ],
  [
    'continues its cook after it has refused the new one',
    (cooker) => vi.spyOn(cooker, 'replaceCook').mockImplementation(rejectCommand),
    'cooking',
  ],
  [
    'stays stopped after it has refused the new cook',
    (cooker) => {
      cooker.stop();
      vi.spyOn(cooker, 'replaceCook').mockImplementation(rejectCommand);
    },
    'stop',
  ],
])('when a cook starts over, the cooker %s', async (_, prepare, state) => {
  const { dispatch, getState, cooker, sessionId, until } = await openKitchen();
  prepare(cooker);
  await until(
    () =>
      getState().Device.uniqueDevices[COOKER]?.state?.operating_state ===
      cooker.reportState().operating_state,
  );
  toasts.hide();
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => toasts.getShown()?.text1 === 'Command Failed');
  expect([cooker.state, cooker.cook.session_id]).toEqual([state, sessionId]);
});

test.each([
  ['stands', OPERATING_STATE.STOP, ['cook_halted']],
  ['was restarted with its Start button', OPERATING_STATE.COOKING, []],
])(
  'if the app was closed while a cook started over, it finds out whether the cooker %s',
  async (_, state, codes) => {
    const { dispatch, actions, getState, cooker, sessionId, until } = await openKitchen();
    cooker.stop();
    if (state === OPERATING_STATE.COOKING) cooker.resume();
    await until(() => getState().Device.uniqueDevices[COOKER]?.state?.operating_state === state);
    dispatch(processActionCreators.updateUniqueProcess({ sessionId, process: { isHalted: true } }));
    dispatch(processActionCreators.restorePendingEnds());
    await until(() => !getState().Process.uniqueProcesses[sessionId]?.isHalted);
    const { processErrorMessage } = globalErrorActionCreators;
    expect(actions.filter(processErrorMessage.match).map(({ payload }) => payload.code)).toEqual(codes);
    expect(cooker.reportState().operating_state).toBe(state);
  },
);

test('the new cook has the changed settings and notifies the same phones', async () => {
  const { dispatch, getState, cooker, sessionId, until } = await openKitchen();
  cooker.changeCook({ cooking_time: 5400, notification_key: 'client:partner' });
  await until(() => getState().Device.uniqueDevices[COOKER]?.state?.cooking_time === 5400);
  dispatch(deviceActionCreators.startCookOver({ deviceId: COOKER, sessionId }));
  await until(() => cooker.reportState().state_elapsed_time === 0);
  expect(cooker.cook).toMatchObject({ cooking_time: 5400, notification_key: 'client:partner' });
});
