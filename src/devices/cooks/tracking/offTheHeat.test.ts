import { expect, test, vi } from 'vitest';
import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import { shouldShowDisconnection } from '@/devices/alerts/cookErrors/cookError';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';
import type { Probe } from '../../../../simulator/appliances/hub/probe';

// Once food is off the heat after its alert, it doesn't matter what its probe measures.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const probeMoves: [string, (probe: Probe) => void][] = [
  ['go into the dock', (probe) => probe.move({ place: 'dock' })],
  [
    'fall silent in the dock',
    (probe) => {
      const last = probe.readings();
      probe.move({ place: 'dock' });
      probe.readings = () => last;
    },
  ],
  ['are pulled out', (probe) => probe.move({ food: '' })],
  ['go into the next piece', (probe) => probe.move({ food: 'chicken', place: 'grill' })],
];

/** When each of the four probes is moved, in seconds after the steaks came off the grill. */
const delays = [5, 35, 60, 120];

test.each(
  probeMoves.flatMap(([moveName, move]) =>
    [0, 5].flatMap((restTime) =>
      (['in the hand', 'in the pocket'] as const).map((place) => [moveName, restTime, place, move] as const),
    ),
  ),
)(
  'steaks whose probes %s are done with %i min of rest and the phone %s, and the probes can be used again',
  async (moveName, restTime, place, move) => {
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(5);
    const cook = (meal: string, targetTemp: number) =>
      delays.map((_delay, probeIndex) =>
        startManualCook(home, { sessionId: `${meal}-${probeIndex}`, targetTemp, restTime, probeIndex }),
      );
    const cooks = cook('steak', 140);
    const [{ hub }] = cooks as [(typeof cooks)[0]];
    await home.pass(20);
    const probes = cooks.map(({ probe }) => probe);
    const passTime = (seconds: number, isOver?: () => boolean) =>
      place === 'in the hand' ? home.pass(seconds) : home.sleep(seconds, 1000, isOver);
    const areAllAlerted = () => hub.sessions.every(({ rules }) => rules.hasReachedRemoval);
    while (!areAllAlerted()) await passTime(5, areAllAlerted);
    await passTime(20);
    for (const probe of probes) probe.move({ place: 'counter' });
    for (const [index, probe] of probes.entries()) {
      await passTime((delays[index] ?? 0) - (delays[index - 1] ?? 0));
      move(probe);
    }
    await home.pass(30 + restTime * 60);
    // The probes are already in other food, so the user ends the cooks without waiting for the rest.
    if (moveName === 'go into the next piece' && restTime > 0)
      for (const { id } of [...hub.sessions])
        home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: id }));
    const alertTexts = home.phoneAlerts
      .filter(({ body }) => body !== 'The probe isn’t in the food.')
      .map(({ body }) => body);
    // A hub doesn't count the rest while its probe is back on the heat.
    const rested = probes.slice(moveName === 'go into the next piece' ? -1 : 0);
    expect(alertTexts).toEqual([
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
  /**
   * How many seconds before the end of the cook the phone is locked, and how many seconds after it the phone is
   * unlocked.
   */
  lockedBefore: number;
  openedAfter: number;
  restSec?: number;
  /** The probe lies beside the food in the hot oven from the beginning. */
  isBeside?: boolean;
  /** How many seconds after the end of the cook the user unplugs the oven. */
  unpluggedAfter?: number;
  /** The phone hasn't known the cook before, because another phone has started it. */
  isNew?: boolean;
}

test.each<[string, Roast, error: number]>([
  ['lies on the counter', { lockedBefore: 25, openedAfter: 30 }, 0],
  [
    'lies on the counter while the oven counts the rest',
    { lockedBefore: 25, openedAfter: 30, restSec: 300 },
    0,
  ],
  ['lay on the counter for a long time', { lockedBefore: 1000, openedAfter: 60, restSec: 300 }, 0],
  [
    'was washed long ago, and the oven no longer reports the cook',
    { lockedBefore: 25, openedAfter: 1500 },
    0,
  ],
  ['was washed, and the oven was unplugged', { lockedBefore: 300, openedAfter: 600, unpluggedAfter: 300 }, 0],
  [
    'lay beside the food',
    { lockedBefore: 300, openedAfter: 30, isBeside: true },
    OPERATING_ERROR.PROBE_OUTSIDE_FOOD,
  ],
  [
    'lies on the counter, and the phone doesn’t know the cook',
    { lockedBefore: 25, openedAfter: 30, isNew: true },
    0,
  ],
  [
    'lay beside the food, and the phone doesn’t know the cook',
    { lockedBefore: 300, openedAfter: 30, isBeside: true, isNew: true },
    OPERATING_ERROR.PROBE_OUTSIDE_FOOD,
  ],
])(
  'the app knows whether a roast is done that ended while the phone slept and its probe %s',
  async (_, roast, error) => {
    const home = await startHomeSimulation(() => 0.5);
    const [oven] = home.ovens;
    const [probe] = home.hubs.at(-1)?.probes ?? [];
    if (!oven || !probe) throw new Error('There is no oven with a probe');
    probe.move({ food: 'steak', place: 'mini oven' });
    await home.pass(5);
    const data = {
      type: 'MANUAL',
      cooking_methods: [
        { method_id: 'one', cooking_method: 'METHOD_ROAST', target_cavity_temp: 400, cooking_time: 5400 },
      ],
      ...(roast.restSec && { rest_time: roast.restSec }),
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
    while (!isOver() && (probe.secondsUntil(140) ?? 0) > roast.lockedBefore) await home.pass(5);
    let endedAt = 0;
    await home.sleep(7200, 1000, () => {
      if (roast.isBeside && probe.food) probe.move({ food: '' });
      if (!isOver()) return false;
      endedAt ||= home.now();
      const elapsedSec = (home.now() - endedAt) / 1000;
      if (elapsedSec >= 10 && probe.place === 'mini oven') {
        oven.handle({ door: 'open' });
        probe.move({ food: '', place: 'counter' });
        oven.handle({ door: 'closed' });
      }
      if (elapsedSec >= (roast.unpluggedAfter ?? Number.POSITIVE_INFINITY))
        oven.setConnectivity({ isPluggedIn: false });
      return elapsedSec >= roast.openedAfter;
    });
    if (roast.isNew)
      home.dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'roast', userIntended: false }));
    await home.pass(20);
    const { Process, GlobalError } = home.getState();
    const [session] = Process.uniqueProcesses.roast?.cookingSessions ?? [];
    expect([session?.operating_error ?? 0, Object.keys(GlobalError.errors)]).toEqual([error, []]);
    expect(shouldShowDisconnection(home.getState(), 'roast', home.now())).toBe(false);
  },
);
