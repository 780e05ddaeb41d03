import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators } from '@/state/device/actions';
import { cookByHand } from './cookByHand';
import { createDice } from './dice';
import { openHome } from './home';
import { roast } from './person';
import { keepReminders } from './reminders';
import { createVerdict } from './verdict';

vi.mock('mqtt', async (load) => (await import('./mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('./phoneInProcess'));
vi.mock('@/platform/network', () => import('./phoneInProcess'));

test.each([1, 2])(
  'the soak lets a cooker hear late of its recipe, but only once (told %i times)',
  async (times) => {
    const home = await openHome(() => 0.5);
    const verdict = createVerdict(home, keepReminders());
    for (let time = 0; time < times; time += 1) home.asked.push('cooker/cmd/set_setting/phone');
    const idle = verdict.judgeRound([]).filter((complaint) => complaint.includes('set_setting'));
    expect(idle).toHaveLength(times - 1);
  },
);

test.each([
  ['waits for food on the heat again until it is to be called', 0, true],
  ['doesn’t wait for food that is hotter than its new target', 15, false],
])('the soak %s', async (_, excess, isAwaited) => {
  const home = await openHome(() => 0.5);
  await home.pass(10);
  await home.meetHubs();
  const verdict = createVerdict(home, keepReminders());
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('The kitchen lacks a probe');
  hub.handle({ probe: probe.address, food: 'roast', place: 'grill' });
  const data = roast(probe, createDice(1));
  void home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
  await home.pass(5);
  const [cook] = hub.sessions;
  if (!cook) throw new Error('Nothing cooks');
  while (probe.internal <= data.target_temp + excess) probe.pass(10);
  await home.pass(5);
  expect(cook.rules.hasReachedRemoval).toBe(true);

  const take = hub.take.bind(hub);
  hub.take = (name, fields, answer) =>
    name.endsWith('notification/cooking-state') ? undefined : take(name, fields, answer);
  const change = { targetTemp: data.target_temp + 10, isRemovalAdjusted: true };
  home.dispatch(
    deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: cook.id, requestId: '1', change }),
  );
  await home.pass(60);
  const isWaited = () => verdict.judgeNow().some((what) => what.includes('never called'));
  expect(isWaited()).toBe(isAwaited);
  hub.take = take;
  await home.pass(120);
  expect(isWaited()).toBe(false);
});

test.each([
  ['heard all of the cook', 0, 1],
  ['was away while the food may have got done', 120, 0],
])(
  'the soak minds that nobody is told of a probe outside the food, where the phone %s',
  async (_, awaySec, count) => {
    const home = await openHome(() => 0.5);
    await home.pass(10);
    await home.meetHubs();
    const verdict = createVerdict(home, keepReminders());
    vi.spyOn(notifications, 'display').mockResolvedValue();
    const watch = async (seconds: number) => {
      for (let second = 0; second < seconds; second += 1) {
        await home.pass(1);
        verdict.watch();
      }
    };
    home.hubs[0]?.place({ isOnWifi: false });
    await watch(30);
    const { hub, probe } = cookByHand(home, { targetTemp: 110, restTime: 5 });
    // The hub calls for the hot air.
    probe.put({ food: '' });
    while (!hub.sessions[0]?.rules.hasReachedRemoval) await watch(1);
    probe.put({ food: 'same' });
    await watch(1);
    if (awaySec > 0) await home.restart(awaySec);
    probe.warns = 'after 20 s';
    probe.put({ food: '' });
    await watch(40);
    const complaints = verdict.judgeRound([]).filter((complaint) => complaint.startsWith('The warning'));
    expect(complaints).toHaveLength(count);
  },
);

test.each([
  ['after it', 1],
  ['before it', 0],
])(
  'the soak minds a wish that has failed and succeeded, where its id was answered %s',
  async (when, count) => {
    const home = await openHome(() => 0.5);
    const verdict = createVerdict(home, keepReminders());
    const order = { deviceId: home.hubs[0]?.id ?? '', requestId: 7 };
    const answer = (error: object | null = null) => {
      const outcome = { requestId: 7, loading: false, data: {}, error };
      home.dispatch(withMeta(deviceActionCreators.requestNotify(outcome), order));
    };
    const wish = () => home.dispatch(deviceActionCreators.cancelCook({ ...order, sessionId: 'none' }));
    if (when === 'after it') wish();
    answer();
    verdict.watch();
    if (when === 'before it') wish();
    answer({});
    const complaints = verdict.judgeRound([{ ...order, what: 'end', at: 0 }]);
    expect(complaints.filter((complaint) => complaint.includes('failed and succeeded'))).toHaveLength(count);
  },
);
