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

test.each([
  ['at once', 0, 6],
  ['a while later', 10, 3],
])(
  'a pot that hears the phone but isn’t heard stops, also for who comes back to the app and presses %s',
  async (_, waitSec, limitSec) => {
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

    const { broker } = home.cloud;
    const publish = broker.publish.bind(broker);
    broker.publish = (topic, ...rest) => {
      if (!topic.startsWith(`${deviceId}/evt`)) publish(topic, ...rest);
    };
    home.lookAtPhone();
    await home.pass(waitSec);
    home.dispatch(processActionCreators.endCook({ deviceId }));
    await home.pass(limitSec);
    expect(pot.state).toBe('standby');
  },
);
