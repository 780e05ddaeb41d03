/*
 * Runs the app against a simulated home and checks that its view of cooks and probes holds up
 * however the appliances report. Each test starts its own simulation, changes a cooker, hub or
 * probe in it, and lets simulated time pass so that reports can reach the app. Only then does it
 * judge the result, by a recipe's progress or by the app's state. The order of changes and waits
 * is part of each case.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { createAlertRules } from '@/cooking/thermometer/manual/cookingParams';
import { getCookError } from '@/devices/alerts/cookErrors/cookError';
import { deviceActionCreators } from '@/state/device/actions';
import { isProbeAtHubSelector } from '@/state/device/docks';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { startManualCook } from '@/testing/soak/startManualCook';

// Vitest moves these mocks above the imports, so the factory loads its replacement with a dynamic
// import. A helper imported at the top might not be initialised yet.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

// Appliances may report the same state in several forms. The app must show the same in all cases.

test.each(['sent', 'all', 'withoutZeros'])(
  'a searing recipe can be completed with a cooker that reports its state in the form %s',
  async (reports) => {
    const home = await startHomeSimulation(() => 0.5, { only: 'TP21-6-WIFI' });
    const [cooker] = home.cookers;
    if (!cooker) throw new Error('There is no pot');
    cooker.handle({ reports });
    await home.pass(10);
    const reader = createRecipeFollower(home, 'mushroom-risotto', cooker);
    await reader.open();
    // Stops when no dot is left in the progress, when there is no progress at all, or after 200
    // attempts. The limit turns a stuck recipe into a failed expectation instead of an endless
    // loop.
    for (let attempt = 0; attempt < 200 && reader.progress()?.includes('.'); attempt += 1) await reader.act();
    expect(reader.progress()).toBe('xxxxx');
  },
);

/**
 * Gives 2 uses × 2 reaches × 2 registrations = 8 rows. Only the reach decides the expected answer,
 * so the other two must make no difference.
 */
const places = ['cooks', 'lies on the grill'].flatMap((use) =>
  ['within reach', 'out of reach'].flatMap((reach) => [
    [use, reach, 'one hub'] as const,
    [use, reach, 'two hubs'] as const,
  ]),
);

test.each(places)(
  'the app knows whether a probe that %s is connected to its hub: it is %s, and registered at %s',
  async (use, reach, hubs) => {
    const home = await startHomeSimulation(() => 0.5);
    const [hub, other] = home.hubs;
    const [probe] = hub?.probes ?? [];
    if (!hub || !other || !probe) throw new Error('There are no hubs');
    probe.move({ place: 'grill', food: 'steak' });
    // The second hub's probe is in use, too. So both hubs send their reports equally often.
    other.probes[0]?.move({ place: 'grill', food: 'chicken' });
    // The second hub names this probe as lacking only in the "two hubs" rows. What it says must
    // not change the answer for the first hub.
    other.handle({ lacks: hubs === 'two hubs' ? probe.address : undefined });
    await home.pass(10);
    if (use === 'cooks') startManualCook(home, { targetTemp: 130, restTime: 3 });
    await home.pass(10);
    // The probe is lost only after the app has had time to see it connected, so a stale
    // "connected" would show up below.
    if (reach === 'out of reach') hub.handle({ probe: probe.address, fault: 'lost' });
    await home.pass(10);
    const seen = new Set<boolean>();
    for (let count = 0; count < 40; count += 1) {
      await home.pass(0.5);
      seen.add(isProbeAtHubSelector(home.getState(), { deviceId: hub.id, probeAddress: probe.address }));
    }
    // The 40 samples, 0.5 apart, must agree. An answer that flickers would leave both true and
    // false in the set and fail, even if the last sample were right.
    expect([...seen]).toEqual([reach === 'within reach']);
  },
);

test.each([
  ['food', 'Bluetooth', []],
  ['food', 'Bluetooth and the cloud', []],
  ['hot air', 'Bluetooth', ['thermometerInsertionWarning']],
  ['hot air', 'Bluetooth and the cloud', ['thermometerInsertionWarning']],
])(
  'a probe taken from its dock into %s is checked for correct insertion only after it has measured the air, over %s',
  async (place, link, expected) => {
    const home = await startHomeSimulation(() => 0.5, { only: 'TV12-4D-HUB' });
    const [hub] = home.hubs;
    const [probe] = hub?.probes ?? [];
    if (!hub || !probe) throw new Error('There is no hub');
    await home.pass(5);
    await home.connectHubs();
    if (link === 'Bluetooth') hub.setConnectivity({ isOnWifi: false });
    await home.pass(20);
    const rules = createAlertRules(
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
    // The microtask reads the state after the current synchronous dispatch has finished.
    // Collecting errors at each action also catches one that is gone again before the test ends.
    home.onAction(() =>
      queueMicrotask(() => {
        const { errorType } = getCookError(home.getState(), 'steak');
        if (errorType) troubles.add(errorType);
      }),
    );
    // The hub reports only at fixed times. It reports the probe a little earlier than the cook.
    hub.requestReport = () => {};
    hub.handle({ probe: probe.address, place: 'counter', food: '' });
    await home.pass(10);
    // The probe first lay on the counter without food, so it has measured air by now. Without food
    // on the grill it stays in air, which must raise the warning.
    hub.handle({ probe: probe.address, place: 'grill', food: place === 'food' ? 'steak' : '' });
    await home.pass(60);
    expect([...troubles]).toEqual(expected);
  },
);
