import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';

// In the background, a phone is connected to its hub only over Bluetooth, and its timers don't run.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** Grills a steak with a target of 135 °F. The phone is connected to the hub over Bluetooth and through the cloud. */
async function startSteak() {
  const home = await startHomeSimulation(() => 0.5);
  await home.connectHubs();
  // Wait until the cloud connection works.
  await home.pass(30);
  const { hub, probe } = startManualCook(home, { targetTemp: 135, removeTemp: 130, restTime: 5 });
  await home.pass(5);
  const getSession = () => {
    const [session] = hub.sessions;
    if (!session) throw new Error('The hub has no cook');
    return session;
  };
  return {
    home,
    hub,
    probe,
    getSession,
    /** Changes the target on this phone, and the removal temperature with it. */
    setTarget(targetTemp: number) {
      const change = { targetTemp, isRemovalAdjusted: true };
      home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
    },
    /** Holds the probe in hot air, so that the hub sends a false alert. */
    async holdInHotAir() {
      probe.move({ food: '' });
      await home.sleep(20);
      probe.move({ food: 'steak' });
    },
    /** Returns the steak's temperature at each alert while the phone sleeps. */
    async listAlertTemps() {
      const temperatures: number[] = [];
      let alertCount = home.phoneAlerts.length;
      await home.sleep(3600, 1000, () => {
        for (const { body } of home.phoneAlerts.slice(alertCount)) {
          if (body === 'Remove from heat') temperatures.push(Math.round(probe.internal));
        }
        alertCount = home.phoneAlerts.length;
        if (temperatures.length > 0) probe.move({ place: 'counter' });
      });
      return temperatures;
    },
  };
}

type Steak = Awaited<ReturnType<typeof startSteak>>;

test.each<[string, (steak: Steak) => Promise<void>, number]>([
  [
    'the hub has received corrected alerts',
    async ({ home, getSession, holdInHotAir }) => {
      await holdInHotAir();
      const { rules } = getSession();
      const { length } = rules.rules;
      while (rules.rules.length === length) await home.pass(0.5);
    },
    130,
  ],
  [
    'the hub has received a lower target',
    async ({ home, getSession, setTarget }) => {
      setTarget(115);
      while (getSession().settings.target_temp !== 115) await home.pass(0.1, 100);
    },
    110,
  ],
])(
  'the hub alerts once and in time, even if the phone goes to sleep just as %s',
  async (_, begin, expectedTemp) => {
    const steak = await startSteak();
    await begin(steak);
    expect(await steak.listAlertTemps()).toEqual([expectedTemp]);
  },
);

test.each([
  ['before', 5],
  ['after', 60],
])(
  'the hub alerts at a target that another phone set %s this phone corrected a false alert',
  async (_, afterSec) => {
    const { home, hub, getSession, holdInHotAir, listAlertTemps } = await startSteak();
    await holdInHotAir();
    await home.sleep(afterSec);
    const order = (name: string, data: object) => hub.take(name, { session_id: 'steak', ...data }, () => {});
    order('update-session', { target_temp: 115 });
    const removal = getSession().rules.rules.findLast((rule) => rule.notification_category === 0);
    order('update-notification/cooking-state', {
      notification_id: removal?.notification_id,
      update: { condition: { internal_temp: { gte: 110 } } },
    });
    expect(await listAlertTemps()).toEqual([110]);
  },
);

test('a pending target reaches the hub over Bluetooth while the phone sleeps, and doesn’t undo a newer one later', async () => {
  const { home, hub, getSession, setTarget } = await startSteak();
  setTarget(160);
  // The command still waits to be sent through the cloud.
  await home.pass(0.1, 100);
  await home.sleep(90);
  const { settings, rules } = getSession();
  expect([settings.target_temp, rules.rules[0]?.condition?.internal_temp?.gte]).toEqual([160, 155]);
  hub.take('update-session', { session_id: 'steak', target_temp: 165 }, () => {});
  await home.pass(20);
  expect(getSession().settings.target_temp).toBe(165);
});

test('a lost target isn’t sent again if another phone has set a newer one meanwhile', async () => {
  const { home, hub, getSession, setTarget } = await startSteak();
  setTarget(160);
  await home.pass(0.1, 100);
  await home.sleep(10);
  hub.take('update-session', { session_id: 'steak', target_temp: 150 }, () => {});
  await home.sleep(90);
  await home.pass(20);
  expect(getSession().settings.target_temp).toBe(150);
});
