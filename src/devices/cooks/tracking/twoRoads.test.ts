/*
 * Runs a steak cook in a simulated home where the hub's word comes over Bluetooth and, six seconds
 * later, through the cloud. The setup function starts the cook and keeps a growing list of what a
 * selector reads from the phone's state. The table's cases then change something at the hub and
 * compare that list, so a late cloud report that brings back an old value shows up as extra
 * entries. The last test has the cloud alone, with the hub's clock set back.
 */
import { expect, test, vi } from 'vitest';
import { getWarning, isDone } from '@/state/process/cookEnd';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import type { CookProcess } from '@/state/process/types';
import { cookByHand } from '@/testing/soak/cookByHand';
import { type Home, openHome } from '@/testing/soak/home';
import type { Hub } from '../../../../simulator/appliances/hub/hub';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** Ann's hub is near, and what the cloud says of it takes 6 s. Gives what the phone shows of her steak, one after the other. */
async function cook<Shown>(show: (cook: CookProcess | undefined) => Shown, manifest_version = '1.3.0') {
  const pace = { fromMs: 6000, toMs: 6001 };
  const home = await openHome(() => 0.5, { only: 'TV12-4D-HUB', pace });
  for (const hub of home.hubs) hub.make = { ...hub.make, manifest_version };
  await home.pass(20);
  await home.meetHubs();
  await home.pass(30);
  const shown: Shown[] = [];
  home.onAction(() =>
    queueMicrotask(() => {
      const next = show(home.getState().Process.uniqueProcesses.steak);
      // Only changes are kept: a stale report after 140 would give 130, 140, 130, 140. An
      // undefined first value is skipped too, as an empty list's last item is undefined.
      if (next !== shown.at(-1)) shown.push(next);
    }),
  );
  const { hub } = cookByHand(home, { targetTemp: 130, restTime: 1 });
  await home.pass(30);
  return { home, hub, shown };
}

/** As another phone does. */
const tell = (hub: Hub, command: string, data: object) =>
  hub.take(command, { session_id: 'steak', ...data }, () => {});

function changeRemoval(hub: Hub) {
  const [removal] = hub.sessions[0]?.rules.rules ?? [];
  const update = { condition: { internal_temp: { gte: 125 } } };
  tell(hub, 'update-notification/cooking-state', { notification_id: removal?.notification_id, update });
}

const end = (hub: Hub) => tell(hub, 'cancel-session', {});

/** Its page has "Finish" then, and "End Cook" before. */
async function restSteak(hub: Hub, home: Home) {
  // Held by reference, so the loops see the rules move on as time passes; the session must have
  // begun.
  const rules = hub.sessions[0]?.rules;
  while (!rules?.hasReachedRemoval) await home.pass(10);
  hub.probes[0]?.put({ place: 'counter' });
  while (rules.current?.notification_category !== undefined) await home.pass(10);
}

test.each<
  [string, (hub: Hub, home: Home) => unknown, (cook?: CookProcess) => unknown, unknown[], version?: string]
>([
  ['begins', () => {}, (cook) => !!cook, [false, true]],
  [
    'gets another target',
    (hub) => tell(hub, 'update-session', { target_temp: 140 }),
    (cook) => cook?.target_temp,
    [130, 140],
  ],
  [
    'gets another removal, as the cloud alone tells,',
    changeRemoval,
    (cook) => parseCookingStateNotifications(cook?.cooking_state_notifications).removeTemp,
    [130, 125],
  ],
  [
    'loses its probe for a moment',
    async (hub, home) => {
      // Four seconds is less than the cloud's six, so its word of the loss comes when the probe is
      // already back.
      hub.probes[0]?.put({ food: '' });
      await home.pass(4);
      hub.probes[0]?.put({ food: 'same' });
    },
    (cook) => cook && getWarning(cook),
    [0, 15, 0],
  ],
  ['has rested', restSteak, (cook) => !!cook && isDone(cook), [false, true]],
  ['is ended', end, (cook) => !!cook, [false, true, false]],
  ['is ended, as old hubs tell the cloud alone,', end, (cook) => !!cook, [false, true, false], '0.9.0'],
])(
  'a steak that %s shows that once, over Bluetooth and a slow cloud',
  async (_, happen, show, expected, version) => {
    const { home, hub, shown } = await cook(show, version);
    await happen(hub, home);
    // Long enough for the cloud's late word to arrive and spoil the list if it were believed.
    await home.pass(30);
    expect(shown).toEqual(expected);
  },
);

test('a hub whose clock is set back is heard through the cloud as soon as the phone is away from it', async () => {
  const { home, hub, shown } = await cook((steak) => steak?.target_temp);
  hub.place({ isInRange: false });
  // Taken before the spy is set, or the mock would call itself without end.
  const { now } = hub;
  // 3600 s back is beyond the 600 s within which a cloud report counts as overtaken, so its 140
  // gets through.
  vi.spyOn(hub, 'now').mockImplementation(() => now() - 3600);
  await home.pass(30);
  tell(hub, 'update-session', { target_temp: 140 });
  await home.pass(10);
  expect(shown).toEqual([130, 140]);
});
