import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { cookByHand } from '@/testing/soak/cookByHand';
import { openHome } from '@/testing/soak/home';

// In a pocket the phone hears its hub over Bluetooth alone, and its timers stand still.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** A steak of 135 °F on the grill, whose phone hears the hub over both links. */
async function startSteak() {
  const home = await openHome(() => 0.5);
  await home.meetHubs();
  // Until the line to the cloud stands.
  await home.pass(30);
  const { hub, probe } = cookByHand(home, { targetTemp: 135, removeTemp: 130, restTime: 5 });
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
    /** Has the hub call for the hot air. */
    async holdOverFire() {
      probe.put({ food: '' });
      await home.sleep(20);
      probe.put({ food: 'steak' });
    },
    /** How hot the steak is at each call while the phone is away. */
    async listCalls() {
      const calls: number[] = [];
      let heard = home.rings.length;
      await home.sleep(3600, 1000, () => {
        for (const { body } of home.rings.slice(heard)) {
          if (body === 'Remove from heat') calls.push(Math.round(probe.internal));
        }
        heard = home.rings.length;
        if (calls.length > 0) probe.put({ place: 'counter' });
      });
      return calls;
    },
  };
}

type Steak = Awaited<ReturnType<typeof startSteak>>;

test.each<[string, (steak: Steak) => Promise<void>, number]>([
  [
    'the hub has got its alerts anew',
    async ({ home, getSession, holdOverFire }) => {
      await holdOverFire();
      const { rules } = getSession();
      const { length } = rules.rules;
      while (rules.rules.length === length) await home.pass(0.5);
    },
    130,
  ],
  [
    'the hub has got a lower target',
    async ({ home, hub, getSession }) => {
      const change = { targetTemp: 115, isRemovalAdjusted: true };
      home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
      while (getSession().settings.target_temp !== 115) await home.pass(0.1, 100);
    },
    110,
  ],
])(
  'a steak is called once, and in time, though the phone is put away just as %s',
  async (_, begin, calledAt) => {
    const steak = await startSteak();
    await begin(steak);
    expect(await steak.listCalls()).toEqual([calledAt]);
  },
);

test.each([
  ['before', 5],
  ['after', 60],
])(
  'a steak is called at the target that another phone has set %s this one gives the hub its alerts anew',
  async (_, afterSec) => {
    const { home, hub, getSession, holdOverFire, listCalls } = await startSteak();
    await holdOverFire();
    await home.sleep(afterSec);
    const order = (name: string, data: object) => hub.take(name, { session_id: 'steak', ...data }, () => {});
    order('update-session', { target_temp: 115 });
    const removal = getSession().rules.rules.findLast((rule) => rule.notification_category === 0);
    order('update-notification/cooking-state', {
      notification_id: removal?.notification_id,
      update: { condition: { internal_temp: { gte: 110 } } },
    });
    expect(await listCalls()).toEqual([110]);
  },
);
