import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { makeRules } from '@/cooking/thermometer/manual/cookingParams';
import { readCookTrouble } from '@/devices/alerts/cookErrors/cookTrouble';
import { deviceActionCreators } from '@/state/device/actions';
import { isProbeHereSelector } from '@/state/device/docks';
import { cookByHand } from '@/testing/soak/cookByHand';
import { openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

// Appliances may report the same in several ways, and people see no difference.

test.each(['sent', 'all', 'withoutZeros'])(
  'a recipe that sears comes to its end with a pot that reports %s',
  async (reports) => {
    const home = await openHome(() => 0.5, { only: 'TP21-6-WIFI' });
    const [pot] = home.cookers;
    if (!pot) throw new Error('There is no pot');
    pot.handle({ reports });
    await home.pass(10);
    const reader = inviteReader(home, 'mushroom-risotto', pot);
    await reader.open();
    for (let turn = 0; turn < 200 && reader.progress()?.includes('.'); turn += 1) await reader.act();
    expect(reader.progress()).toBe('xxxxx');
  },
);

const places = ['cooks', 'lies on the grill'].flatMap((use) =>
  ['within reach', 'out of reach'].flatMap((reach) => [
    [use, reach, 'one hub'] as const,
    [use, reach, 'two hubs'] as const,
  ]),
);

test.each(places)('a probe that %s %s reads so when it is registered at %s', async (use, reach, hubs) => {
  const home = await openHome(() => 0.5);
  const [hub, other] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !other || !probe) throw new Error('There are no hubs');
  probe.put({ place: 'grill', food: 'steak' });
  // It is in use, and reports as often.
  other.probes[0]?.put({ place: 'grill', food: 'chicken' });
  other.handle({ lacks: hubs === 'two hubs' ? probe.address : undefined });
  await home.pass(10);
  if (use === 'cooks') cookByHand(home, { targetTemp: 130, restTime: 3 });
  await home.pass(10);
  if (reach === 'out of reach') hub.handle({ probe: probe.address, fault: 'lost' });
  await home.pass(10);
  const seen = new Set<boolean>();
  for (let count = 0; count < 40; count += 1) {
    await home.pass(0.5);
    seen.add(isProbeHereSelector(home.getState(), { deviceId: hub.id, probeAddress: probe.address }));
  }
  expect([...seen]).toEqual([reach === 'within reach']);
});

test.each([
  ['food', 'Bluetooth', []],
  ['food', 'Bluetooth and the cloud', []],
  ['hot air', 'Bluetooth', ['thermometerInsertionWarning']],
  ['hot air', 'Bluetooth and the cloud', ['thermometerInsertionWarning']],
])(
  'a probe that comes from its dock into %s is judged once it has told its air, over %s',
  async (place, link, expected) => {
    const home = await openHome(() => 0.5, { only: 'TV12-4D-HUB' });
    const [hub] = home.hubs;
    const [probe] = hub?.probes ?? [];
    if (!hub || !probe) throw new Error('There is no hub');
    await home.pass(5);
    await home.meetHubs();
    if (link === 'Bluetooth') hub.place({ isOnWifi: false });
    await home.pass(20);
    const rules = makeRules(
      { targetTemp: 130, removeTemp: 130, restTime: 0, hasFlipNotification: false },
      undefined,
    );
    const cook = {
      probe_address: probe.address,
      cooking_category: COOKING_CATEGORY.MANUAL,
      target_temp: 130,
      ...rules,
    };
    home.dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId: 'steak', data: cook }));
    await home.pass(15);
    const troubles = new Set<string>();
    home.onAction(() =>
      queueMicrotask(() => {
        const { errorType } = readCookTrouble(home.getState(), 'steak');
        if (errorType) troubles.add(errorType);
      }),
    );
    // It tells its state by the clock, and of the probe a little before that.
    hub.changed = () => {};
    hub.handle({ probe: probe.address, place: 'counter', food: '' });
    await home.pass(10);
    hub.handle({ probe: probe.address, place: 'grill', food: place === 'food' ? 'steak' : '' });
    await home.pass(60);
    expect([...troubles]).toEqual(expected);
  },
);
