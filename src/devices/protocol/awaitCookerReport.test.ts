/*
 * Runs the app against a simulated home and checks on the cooker itself whether a press on Stop
 * takes effect. cookStew brings the cooker to a running cook, then each test puts the app through
 * lost reports, sleep or a restart around the press.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';

// Vitest hoists these mocks above the imports, so each factory loads its replacement with a
// dynamic import.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: 1800, keep_warm: 0 };

/** Opens the app with a cooker that is running a manual cook. */
async function cookStew() {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no cooker');
  const { id: deviceId } = cooker;
  await home.pass(5);
  const data = getSmartCookerCookPayload({ device: { state: stew }, isSessionUUIDSupported: true });
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
  await home.pass(5);
  cooker.pressStart();
  await home.pass(5);
  const stop = () => home.dispatch(processActionCreators.endCook({ deviceId }));
  return { ...home, cooker, stop };
}

// The wait for a report lasts max(2000, 5000 - time since the last refresh) ms. Right after the
// return that is about 5 s, within the limit of 6; 10 s later it is 2 s, within 3.
test.each([
  ['at once', 0, 6],
  ['a while later', 10, 3],
])(
  'a cooker whose reports don’t arrive still stops if the user returns to the app and presses Stop %s',
  async (_, waitSec, limitSec) => {
    const { cloud, reopenApp, pass, cooker, stop } = await cookStew();
    const publish = cloud.broker.publish.bind(cloud.broker);
    // Drops the cooker's events but passes on everything else, so that Stop can still reach it.
    cloud.broker.publish = (topic, ...rest) => {
      if (!topic.startsWith(`${cooker.id}/evt`)) publish(topic, ...rest);
    };
    reopenApp();
    await pass(waitSec);
    stop();
    await pass(limitSec);
    expect(cooker.state).toBe('standby');
  },
);

test('a press on Stop from before the phone slept doesn’t stop the cooker, and its cook is shown again', async () => {
  const { sleep, pass, cooker, stop, getState } = await cookStew();
  await sleep(60);
  stop();
  await pass(0.5);
  // The press is still waiting for a report here. 600 s is more than SLEEP_MS (10 s), so
  // awaitCookerReport throws and the old press sends nothing.
  await sleep(600);
  await pass(20);
  const cooks = Object.values(getState().Process.uniqueProcesses);
  expect([cooker.state, cooks]).toEqual(['cooking', [expect.objectContaining({ deviceId: cooker.id })]]);
});

test('pressing twice after a restart doesn’t stop the cook that somebody else has started since', async () => {
  const { restart, pass, cooker, stop } = await cookStew();
  // Awaited only after the other cook has started, so that the change happens during the restart.
  const isOpen = restart(60);
  cooker.cancel();
  cooker.takeCook({ category: 2, session_id: 'theirs', cooking_method: 3, cooking_time: 3600 });
  cooker.pressStart();
  await isOpen;
  stop();
  await pass(0.1);
  // After 0.1 s the first press can't have timed out, so the cooker isn't in unresponsiveDevices
  // and this press has to wait too.
  stop();
  await pass(20);
  expect([cooker.state, cooker.cook.session_id]).toEqual(['cooking', 'theirs']);
});
