import { expect, test, vi } from 'vitest';
import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import { isMissed } from '@/devices/alerts/cookErrors/cookTrouble';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { cookByHand } from '@/testing/soak/cookByHand';
import { openHome } from '@/testing/soak/home';
import type { Probe } from '../../../../simulator/appliances/hub/probe';

// Food is called and comes off the heat. What becomes of its probe then says nothing of it.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const ways: [string, (probe: Probe) => void][] = [
  ['go into the dock', (probe) => probe.put({ place: 'dock' })],
  [
    'fall silent in the dock',
    (probe) => {
      const last = probe.readings();
      probe.put({ place: 'dock' });
      probe.readings = () => last;
    },
  ],
  ['are pulled out', (probe) => probe.put({ food: '' })],
  ['go into the next piece', (probe) => probe.put({ food: 'chicken', place: 'grill' })],
];

/** A probe each, in seconds after its steak came off the grill. */
const delays = [5, 35, 60, 120];

test.each(
  ways.flatMap(([way, move]) =>
    [0, 5].flatMap((restTime) =>
      (['in the hand', 'in the pocket'] as const).map((place) => [way, restTime, place, move] as const),
    ),
  ),
)(
  'steaks whose probes %s, with %i min of rest and the phone %s, are done, and the probes cook on',
  async (way, restTime, place, move) => {
    const home = await openHome(() => 0.5);
    await home.pass(5);
    const cook = (meal: string, targetTemp: number) =>
      delays.map((_delay, probeIndex) =>
        cookByHand(home, { sessionId: `${meal}-${probeIndex}`, targetTemp, restTime, probeIndex }),
      );
    const cooks = cook('steak', 140);
    const [{ hub }] = cooks as [(typeof cooks)[0]];
    await home.pass(20);
    const probes = cooks.map(({ probe }) => probe);
    const live = (seconds: number, isOver?: () => boolean) =>
      place === 'in the hand' ? home.pass(seconds) : home.sleep(seconds, 1000, isOver);
    const isCalled = () => hub.sessions.every(({ rules }) => rules.hasReachedRemoval);
    while (!isCalled()) await live(5, isCalled);
    await live(20);
    for (const probe of probes) probe.put({ place: 'counter' });
    for (const [index, probe] of probes.entries()) {
      await live((delays[index] ?? 0) - (delays[index - 1] ?? 0));
      move(probe);
    }
    await home.pass(30 + restTime * 60);
    // Nobody waits for the rest of food whose probe cooks on.
    if (way === 'go into the next piece' && restTime > 0)
      for (const { id } of [...hub.sessions])
        home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: id }));
    const told = home.rings
      .filter(({ body }) => body !== 'The probe isn’t in the food.')
      .map(({ body }) => body);
    // A hub that finds its probe back on the heat counts no rest.
    const rested = probes.slice(way === 'go into the next piece' ? -1 : 0);
    expect(told).toEqual([
      ...probes.map(() => 'Remove from heat'),
      ...(restTime > 0 ? rested.map(() => 'Resting complete') : []),
    ]);
    cook('next', 150);
    await home.pass(30);
    const next = ['next-0', 'next-1', 'next-2', 'next-3'];
    expect(hub.sessions.map(({ id }) => id).sort()).toEqual(next);
    expect(Object.keys(home.getState().Process.uniqueProcesses).sort()).toEqual(next);
  },
);

interface Roast {
  /** The phone is locked so many seconds before its end, and opened so many after it. */
  lockedBefore: number;
  openedAfter: number;
  restSec?: number;
  /** The probe lies in the hot oven from the beginning. */
  isBeside?: boolean;
  /** So many seconds after its end somebody has eaten it, and unplugs the oven. */
  unpluggedAfter?: number;
  /** The phone hears of it for the first time, as it is another one. */
  isNew?: boolean;
}

test.each<[string, Roast, error: number]>([
  ['lies on the table', { lockedBefore: 25, openedAfter: 30 }, 0],
  [
    'lies on the table while the oven counts the rest',
    { lockedBefore: 25, openedAfter: 30, restSec: 300 },
    0,
  ],
  ['lay on the table for long', { lockedBefore: 1000, openedAfter: 60, restSec: 300 }, 0],
  ['was washed long ago, as its oven has forgotten the cook', { lockedBefore: 25, openedAfter: 1500 }, 0],
  ['was washed, as its oven was unplugged', { lockedBefore: 300, openedAfter: 600, unpluggedAfter: 300 }, 0],
  [
    'lay beside it',
    { lockedBefore: 300, openedAfter: 30, isBeside: true },
    OPERATING_ERROR.PROBE_OUTSIDE_FOOD,
  ],
  ['lies on the table of somebody else', { lockedBefore: 25, openedAfter: 30, isNew: true }, 0],
  [
    'lay beside it in somebody else’s oven',
    { lockedBefore: 300, openedAfter: 30, isBeside: true, isNew: true },
    OPERATING_ERROR.PROBE_OUTSIDE_FOOD,
  ],
])(
  'a roast whose end the phone has slept through, and whose probe %s, is as done as it got',
  async (_, how, error) => {
    const home = await openHome(() => 0.5);
    const [oven] = home.ovens;
    const [probe] = home.hubs.at(-1)?.probes ?? [];
    if (!oven || !probe) throw new Error('There is no oven with a probe');
    probe.put({ food: 'steak', place: 'mini oven' });
    await home.pass(5);
    const data = {
      type: 'MANUAL',
      cooking_methods: [
        { method_id: 'one', cooking_method: 'METHOD_ROAST', target_cavity_temp: 400, cooking_time: 5400 },
      ],
      ...(how.restSec && { rest_time: how.restSec }),
      probe: { probe_address: probe.address, target_temp: 145, remove_temp: 140 },
    };
    home.dispatch(deviceActionCreators.startCook({ deviceId: oven.id, sessionId: 'roast', data }));
    await home.pass(5);
    oven.handle({ press: 'start' });
    while (oven.cook?.stage !== 'cooking') {
      await home.pass(5);
      if (oven.cook?.stage === 'insertion') oven.handle({ press: 'start' });
    }
    const isOver = () => oven.cook?.stage !== 'cooking';
    while (!isOver() && (probe.secondsUntil(140) ?? 0) > how.lockedBefore) await home.pass(5);
    let endedAt = 0;
    await home.sleep(7200, 1000, () => {
      if (how.isBeside && probe.food) probe.put({ food: '' });
      if (!isOver()) return false;
      endedAt ||= home.now();
      const passedSec = (home.now() - endedAt) / 1000;
      if (passedSec >= 10 && probe.place === 'mini oven') {
        oven.handle({ door: 'open' });
        probe.put({ food: '', place: 'counter' });
        oven.handle({ door: 'closed' });
      }
      if (passedSec >= (how.unpluggedAfter ?? Number.POSITIVE_INFINITY)) oven.place({ isPluggedIn: false });
      return passedSec >= how.openedAfter;
    });
    if (how.isNew)
      home.dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast', userIntended: false }));
    await home.pass(20);
    const { Process, GlobalError } = home.getState();
    const [session] = Process.uniqueProcesses.roast?.cookingSessions ?? [];
    expect([session?.operating_error ?? 0, Object.keys(GlobalError.errors)]).toEqual([error, []]);
    expect(isMissed(home.getState(), 'roast', home.now())).toBe(false);
  },
);
