import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: 1800, keep_warm: 0 };

/** A pot that cooks by hand. */
async function cookStew() {
  const home = await openHome(() => 0.5);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  const { id: deviceId } = pot;
  await home.pass(5);
  const data = getSmartCookerCookPayload({ device: { state: stew }, isSessionUUIDSupported: true });
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
  await home.pass(5);
  pot.pressStart();
  await home.pass(5);
  const stop = () => home.dispatch(processActionCreators.endCook({ deviceId }));
  return { ...home, pot, stop };
}

test.each([
  ['at once', 0, 6],
  ['a while later', 10, 3],
])(
  'a pot that hears the phone but isn’t heard stops, also for who comes back to the app and presses %s',
  async (_, waitSec, limitSec) => {
    const { cloud, lookAtPhone, pass, pot, stop } = await cookStew();
    const publish = cloud.broker.publish.bind(cloud.broker);
    cloud.broker.publish = (topic, ...rest) => {
      if (!topic.startsWith(`${pot.id}/evt`)) publish(topic, ...rest);
    };
    lookAtPhone();
    await pass(waitSec);
    stop();
    await pass(limitSec);
    expect(pot.state).toBe('standby');
  },
);

test('a pot isn’t stopped by what somebody pressed before the phone slept, and is back in sight', async () => {
  const { sleep, pass, pot, stop, getState } = await cookStew();
  await sleep(60);
  stop();
  await pass(0.5);
  await sleep(600);
  await pass(20);
  const cooks = Object.values(getState().Process.uniqueProcesses);
  expect([pot.state, cooks]).toEqual(['cooking', [expect.objectContaining({ deviceId: pot.id })]]);
});

test('a person who presses twice, before the app has heard of the pot, doesn’t stop what somebody else cooks in the pot by now', async () => {
  const { restart, pass, pot, stop } = await cookStew();
  const isOpen = restart(60);
  pot.cancel();
  pot.takeCook({ category: 2, session_id: 'theirs', cooking_method: 3, cooking_time: 3600 });
  pot.pressStart();
  await isOpen;
  stop();
  await pass(0.1);
  stop();
  await pass(20);
  expect([pot.state, pot.cook.session_id]).toEqual(['cooking', 'theirs']);
});
