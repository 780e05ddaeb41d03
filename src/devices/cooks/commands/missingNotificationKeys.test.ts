import { expect, test, vi } from 'vitest';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceActionCreators } from '@/state/device/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import { CommandFailure } from '../../../../simulator/appliances/appliance';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import { COOKER } from '../../../../simulator/services/appliances';
import { cookCommandSaga } from './cookCommandSaga';

/** Starts a stew while the phone has no id in the cloud yet, so that the cook has no notification key. */
async function startStew(isSessionUUIDSupported: boolean) {
  const app = await startAppWithAppliances({ owned: [COOKER], families: [processRootSaga, cookCommandSaga] });
  const cooker = app.cloud.kitchen.find(COOKER) as Cooker;
  app.dispatch(userClientActionCreators.setClientId(''));
  const state = { cooking_method: 3, cooking_time: 3600, keep_warm: 0, delay_time: 0, temp_level: 1 };
  const { command: _, ...data } = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported });
  app.dispatch(deviceActionCreators.startCook({ deviceId: COOKER, data }));
  const sessionId = String(data.session_id);
  const record = () => app.getState().Device.recordedData[sessionId];
  await app.until(() => record()?.isKeyMissing);
  const press = async () => {
    cooker.pressStart();
    await app.until(() => app.getState().Process.uniqueProcesses[sessionId]);
  };
  return { ...app, cooker, record, press };
}

test.each([
  ['a text', 'after', true],
  ['a number', 'after', false],
  ['a text', 'before', true],
])(
  'a cook whose id is %s gets its notification key, if the phone gets its id in the cloud %s the start',
  async (_, when, isText) => {
    const { dispatch, cooker, record, press, until } = await startStew(isText);
    if (when === 'after') await press();
    dispatch(userClientActionCreators.setClientId('phone'));
    if (when === 'before') await press();
    await until(() => !record()?.isKeyMissing);
    expect(cooker.cook).toMatchObject({ cooking_method: 3, notification_key: 'client:phone' });
  },
);

test('a notification key that the cooker refuses is sent three times', async () => {
  const { dispatch, cooker, record, press } = await startStew(true);
  await press();
  const change = vi.spyOn(cooker, 'changeCook').mockImplementation(() => {
    throw new CommandFailure('It has enough to do');
  });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  try {
    dispatch(userClientActionCreators.setClientId('phone'));
    for (let half = 0; half < 120; half += 1) await vi.advanceTimersByTimeAsync(500);
  } finally {
    vi.useRealTimers();
  }
  expect(change).toHaveBeenCalledTimes(3);
  expect(record()).not.toHaveProperty('isKeyMissing');
});
