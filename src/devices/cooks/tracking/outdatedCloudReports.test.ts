import { expect, test, vi } from 'vitest';
import { getProbeWarning, isDone } from '@/state/process/cookEnd';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import type { CookProcess } from '@/state/process/types';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';
import type { Hub } from '../../../../simulator/appliances/hub/hub';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * Cooks a steak with a hub that is in Bluetooth range, while reports through the cloud are 6 s late. `shown` lists the
 * values that the app shows, in their order.
 */
async function cook<Shown>(
  getShownValue: (cook: CookProcess | undefined) => Shown,
  manifest_version = '1.3.0',
) {
  const pace = { fromMs: 6000, toMs: 6001 };
  const home = await startHomeSimulation(() => 0.5, { only: 'TV12-4D-HUB', pace });
  for (const hub of home.hubs) hub.hardware = { ...hub.hardware, manifest_version };
  await home.pass(20);
  await home.connectHubs();
  await home.pass(30);
  const shown: Shown[] = [];
  home.onAction(() =>
    queueMicrotask(() => {
      const next = getShownValue(home.getState().Process.uniqueProcesses.steak);
      if (next !== shown.at(-1)) shown.push(next);
    }),
  );
  const { hub } = startManualCook(home, { targetTemp: 130, restTime: 1 });
  await home.pass(30);
  return { home, hub, shown };
}

/** Sends a command to the hub, as another phone would. */
const sendCommand = (hub: Hub, command: string, data: object) =>
  hub.take(command, { session_id: 'steak', ...data }, () => {});

function changeRemoval(hub: Hub) {
  const [removal] = hub.sessions[0]?.rules.rules ?? [];
  const update = { condition: { internal_temp: { gte: 125 } } };
  sendCommand(hub, 'update-notification/cooking-state', {
    notification_id: removal?.notification_id,
    update,
  });
}

const end = (hub: Hub) => sendCommand(hub, 'cancel-session', {});

/** Waits until the steak has rested. Then its page shows "Finish" instead of "End Cook". */
async function restSteak(hub: Hub, home: Home) {
  const rules = hub.sessions[0]?.rules;
  while (!rules?.hasReachedRemoval) await home.pass(10);
  hub.probes[0]?.move({ place: 'counter' });
  while (rules.current?.notification_category !== undefined) await home.pass(10);
}

test.each<
  [string, (hub: Hub, home: Home) => unknown, (cook?: CookProcess) => unknown, unknown[], version?: string]
>([
  ['begins', () => {}, (cook) => !!cook, [false, true]],
  [
    'gets a new target',
    (hub) => sendCommand(hub, 'update-session', { target_temp: 140 }),
    (cook) => cook?.target_temp,
    [130, 140],
  ],
  [
    'gets a new removal temperature, which only the cloud reports',
    changeRemoval,
    (cook) => parseCookingStateNotifications(cook?.cooking_state_notifications).removeTemp,
    [130, 125],
  ],
  [
    'loses its probe for a moment',
    async (hub, home) => {
      hub.probes[0]?.move({ food: '' });
      await home.pass(4);
      hub.probes[0]?.move({ food: 'same' });
    },
    (cook) => cook && getProbeWarning(cook),
    [0, 15, 0],
  ],
  ['has rested', restSteak, (cook) => !!cook && isDone(cook), [false, true]],
  ['is ended', end, (cook) => !!cook, [false, true, false]],
  [
    'is ended on an old hub, which reports this only to the cloud',
    end,
    (cook) => !!cook,
    [false, true, false],
    '0.9.0',
  ],
])(
  'with reports over Bluetooth and through a slow cloud, the app shows only once that a steak %s',
  async (_, triggerChange, getShownValue, expected, version) => {
    const { home, hub, shown } = await cook(getShownValue, version);
    await triggerChange(hub, home);
    await home.pass(30);
    expect(shown).toEqual(expected);
  },
);

test('if a hub’s clock is set back, the app still accepts its reports through the cloud after Bluetooth is lost', async () => {
  const { home, hub, shown } = await cook((steak) => steak?.target_temp);
  hub.setConnectivity({ isInRange: false });
  const { now } = hub;
  vi.spyOn(hub, 'now').mockImplementation(() => now() - 3600);
  await home.pass(30);
  sendCommand(hub, 'update-session', { target_temp: 140 });
  await home.pass(10);
  expect(shown).toEqual([130, 140]);
});
