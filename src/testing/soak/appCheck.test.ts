/*
 * Tests the soak test's own checker by staging situations in a simulated home and comparing its
 * complaints with the expected ones. Each test creates the checker before the events that matter,
 * because it learns of alerts, notifications and commands by listening. `watch` moves recorded
 * actions into the checker's state, and `checkRound` turns that state into complaints.
 */
import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators } from '@/state/device/actions';
import { createAppCheck } from './appCheck';
import { createDice } from './dice';
import { startHomeSimulation } from './homeSimulation';
import { createHubCook } from './kitchenUser';
import { recordReminders } from './reminders';
import { startManualCook } from './startManualCook';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test.each([1, 2])(
  'the app may tell a cooker about its recipe late, but only once (sent %i times)',
  async (times) => {
    const home = await startHomeSimulation(() => 0.5);
    const appCheck = createAppCheck(home, recordReminders());
    for (let time = 0; time < times; time += 1) home.sentRequests.push('cooker/cmd/set_setting/phone');
    // The checker forgives the first of several equal `set_setting` requests, so two requests give
    // one complaint. Calling `watch` before this would empty `sentRequests`.
    const idle = appCheck.checkRound([]).filter((complaint) => complaint.includes('set_setting'));
    expect(idle).toHaveLength(times - 1);
  },
);

test.each([
  ['expects an alert for food that is put back on the heat', 0, true],
  ['expects no alert for food that is hotter than its new target', 15, false],
])('the soak test %s', async (_, excess, isAwaited) => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(10);
  await home.connectHubs();
  const appCheck = createAppCheck(home, recordReminders());
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('The kitchen lacks a probe');
  hub.handle({ probe: probe.address, food: 'roast', place: 'grill' });
  const data = createHubCook(probe, createDice(1));
  void home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
  await home.pass(5);
  const [cook] = hub.sessions;
  if (!cook) throw new Error('Nothing cooks');
  // Advances just the probe, until the food is hotter than the target plus the excess. With a
  // target of 130 and an excess of 15 it ends above 145, so the later change to 140 leaves nothing
  // to wait for.
  while (probe.internal <= data.target_temp + excess) probe.pass(10);
  await home.pass(5);
  expect(cook.rules.hasReachedRemoval).toBe(true);

  // Bound because the replacement below calls it as a plain function. Until it is restored, the
  // hub ignores new cooking steps and keeps the old ones.
  const take = hub.take.bind(hub);
  hub.take = (name, fields, answer) =>
    name.endsWith('notification/cooking-state') ? undefined : take(name, fields, answer);
  const change = { targetTemp: data.target_temp + 10, isRemovalAdjusted: true };
  home.dispatch(
    deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: cook.id, requestId: '1', change }),
  );
  await home.pass(60);
  const isAlertMissing = () =>
    appCheck.findCurrentFaults().some((complaint) => complaint.includes('No alert for'));
  expect(isAlertMissing()).toBe(isAwaited);
  hub.take = take;
  await home.pass(120);
  expect(isAlertMissing()).toBe(false);
});

test.each([
  ['was online during the whole cook', 0, 1],
  ['was offline while the food may have got done', 120, 0],
])(
  'whether a warning about a probe outside the food is expected from a phone that %s',
  async (_, offlineSec, count) => {
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(10);
    await home.connectHubs();
    const appCheck = createAppCheck(home, recordReminders());
    // This must follow `createAppCheck`, whose recorder it replaces. The checker then sees no
    // notification, so each warning that it expects becomes a complaint that can be counted.
    vi.spyOn(notifications, 'display').mockResolvedValue();
    const watch = async (seconds: number) => {
      // Goes second by second, because the checker takes a gap of more than 2000 ms between calls
      // for sleep.
      for (let second = 0; second < seconds; second += 1) {
        await home.pass(1);
        appCheck.watch();
      }
    };
    home.hubs[0]?.setConnectivity({ isOnWifi: false });
    await watch(30);
    const { hub, probe } = startManualCook(home, { targetTemp: 110, restTime: 5 });
    // Take the probe out of the food until the hub mistakes the hot air for finished food.
    probe.move({ food: '' });
    while (!hub.sessions[0]?.rules.hasReachedRemoval) await watch(1);
    probe.move({ food: 'same' });
    await watch(1);
    if (offlineSec > 0) await home.restart(offlineSec);
    probe.warns = 'after 20 s';
    // Don't call `watch` between the restart and this line: once a connected phone sees the probe
    // in food, the checker counts the cook as followed again and would expect the warning.
    probe.move({ food: '' });
    await watch(40);
    const complaints = appCheck.checkRound([]).filter((complaint) => complaint.startsWith('The warning'));
    expect(complaints).toHaveLength(count);
  },
);

test.each([
  ['after it', 1],
  ['before it', 0],
])(
  'number of complaints about a command that fails, if a success with the same id came %s: %i',
  async (when, count) => {
    const home = await startHomeSimulation(() => 0.5);
    const appCheck = createAppCheck(home, recordReminders());
    const command = { deviceId: home.hubs[0]?.id ?? '', requestId: 7 };
    const respond = (error: object | null = null) => {
      const outcome = { requestId: 7, loading: false, data: {}, error };
      home.dispatch(withMeta(deviceActionCreators.requestNotify(outcome), command));
    };
    const cancelCook = () =>
      home.dispatch(deviceActionCreators.cancelCook({ ...command, sessionId: 'none' }));
    if (when === 'after it') cancelCook();
    respond();
    // Stores the success now, so that a command sent afterwards with the same id erases it.
    // Otherwise it would be stored together with the failure, and both cases would give a
    // complaint.
    appCheck.watch();
    if (when === 'before it') cancelCook();
    respond({});
    const complaints = appCheck.checkRound([{ ...command, commandName: 'end', at: 0 }]);
    expect(complaints.filter((complaint) => complaint.includes('failed and succeeded'))).toHaveLength(count);
  },
);
