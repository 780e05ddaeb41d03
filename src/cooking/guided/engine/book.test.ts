import { expect, test, vi } from 'vitest';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import { createCountdownVerdict, findRecipe } from '@/testing/soak/countdowns';
import { openHome } from '@/testing/soak/home';
import { borrow } from '@/testing/soak/loan';
import { inviteReader } from '@/testing/soak/reader';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../../simulator/appliances/oven/oven';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

type Kind = 'cookers' | 'hubs' | 'ovens';
const PATIENCE = 600;

/** Ann's kitchen, with a recipe of the book open on her phone. */
async function openBook(recipeId: string, kind: Kind) {
  const home = await openHome(() => 0.5);
  const [appliance] = home[kind];
  if (!appliance) throw new Error(`There are no ${kind}`);
  await home.pass(5);
  const reader = inviteReader(home, recipeId, appliance);
  await reader.open();
  const done = () => reader.progress()?.lastIndexOf('x') ?? -1;
  /** Follows the recipe until so many steps are done, or all. */
  async function follow(steps = reader.progress()?.length ?? 0) {
    for (let turn = 0; turn < PATIENCE && done() + 1 < steps; turn += 1) await reader.act();
    return reader.progress();
  }
  const alerts = () => Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
  return { home, reader, appliance, follow, alerts };
}

test.each<[string, Kind]>([
  ['beef-stew', 'cookers'],
  ['ribeye-steak', 'hubs'],
  ['chocolate-chip-cookies', 'ovens'],
])('"%s" leads to its end, also when the app is closed on the way', async (recipeId, kind) => {
  const { home, reader, follow, alerts } = await openBook(recipeId, kind);
  for (const steps of [2, 5, 6]) {
    expect(await follow(steps)).toMatch(/^x+\.+$/);
    await home.restart(20);
    await reader.open();
  }
  expect(await follow()).toMatch(/^x+$/);
  expect(alerts()).toEqual([]);
});

type Kitchen = Awaited<ReturnType<typeof openBook>>;

/** What keeps the app from hearing that somebody starts the pot. Gives how it hears again. */
const obstacles: Record<string, (kitchen: Kitchen) => Promise<unknown>> = {
  async 'the app is closed'({ home, reader }) {
    const closed = home.restart(20);
    reader.start();
    await closed;
    await reader.open();
  },
  async 'the phone has no network'({ home, reader }) {
    const comeBack = home.loseNetwork();
    reader.start();
    await home.pass(60);
    comeBack();
  },
  async 'the pot has no Wi-Fi'({ home, appliance, reader }) {
    appliance.place({ isOnWifi: false });
    reader.start();
    await home.pass(60);
    appliance.place({ isOnWifi: true });
  },
};

test.each(Object.keys(obstacles))('a pot that is started while %s cooks once', async (obstacle) => {
  const kitchen = await openBook('mushroom-risotto', 'cookers');
  const { home, reader, follow } = kitchen;
  await follow(3);
  reader.look();
  await home.pass(3);
  const [pot] = home.cookers;
  expect([pot?.state, reader.progress()]).toEqual(['pending', 'xxx..']);

  await obstacles[obstacle]?.(kitchen);
  await home.pass(30);
  expect([pot?.state, reader.progress()]).toEqual(['buildPressure', 'xxxx.']);
  expect(await follow()).toBe('xxxxx');
  expect(pot?.state).toBe('done');
});

test('a pot hears also what somebody presses as soon as they have taken up the phone', async () => {
  const { home, reader, alerts } = await openBook('mushroom-risotto', 'cookers');
  for (let turn = 0; turn < 20 && reader.progress()?.includes('.'); turn += 1) {
    await home.sleep(120);
    await home.pass(0.5);
    reader.goOn();
    await home.pass(15);
    reader.start();
  }
  expect([reader.progress(), alerts()]).toEqual(['xxxxx', []]);
});

test('a recipe whose pot failed while the phone had no network goes on once the pot is well again', async () => {
  const { home, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
  await follow(4);
  await home.pass(60);
  const comeBack = home.loseNetwork();
  await home.pass(20);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  pot.isLinked = false;
  pot.handle({ error: 8 });
  await home.pass(20);
  comeBack();
  await home.pass(60);
  expect(alerts()).toEqual(['oe_8']);
  pot.handle({ error: 0 });
  expect(await follow()).toBe('xxxxx');
});

test('a recipe goes on when somebody shares its pot again after having thought better of it', async () => {
  const { home, reader, appliance, follow } = await openBook('mushroom-risotto', 'cookers');
  const loan = borrow(home, appliance.id);
  await home.pass(10);
  await follow(4);
  loan.end();
  await home.pass(1800);
  loan.renew();
  await home.pass(10);
  expect(reader.progress()).toBe('xxxx.');
  expect(await follow()).toBe('xxxxx');
});

type Event = (pot: Cooker, pass: (seconds: number) => Promise<void>) => unknown;

const cookForAnother: Event = (pot) => {
  pot.cancel();
  pot.takeCook({ category: 2, session_id: 7, cooking_method: 1, cooking_time: 3600, gc_link: 0 });
  pot.pressStart();
};

test.each<[string, Event, string[]]>([
  ['cooks for another phone', cookForAnother, ['gc_unlink_error']],
  [
    'stood still for a minute',
    async (pot, pass) => {
      pot.stop();
      await pass(60);
      pot.pressStart();
    },
    [],
  ],
  ['lost its power', (pot) => pot.cutPower(5), ['power_lost']],
])(
  'the time of a recipe is right when its pot is shared again, which %s, and nothing is half done unnoticed',
  async (_, happen, news) => {
    const { home, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
    const [pot] = home.cookers;
    if (!pot) throw new Error('There is no pot');
    const loan = borrow(home, pot.id);
    const countdowns = createCountdownVerdict(home);
    await home.pass(10);
    await follow(4);
    while (pot.state !== 'cooking') await home.pass(5);
    await home.pass(20);
    expect(findRecipe(home.getState(), pot)?.timer).toMatchObject({ pause: false });
    loan.end();
    await home.pass(10);
    await happen(pot, home.pass);
    const cook = pot.cook.session_id;
    loan.renew();
    await home.pass(20);
    expect(countdowns.judgeNow()).toEqual([]);
    expect([alerts(), pot.cook.session_id]).toEqual([news, cook]);
  },
);

test('the time of a step runs with the oven that somebody has set going while the app was closed', async () => {
  const { home, reader, appliance } = await openBook('milk-rolls', 'ovens');
  for (const variant of ['notLinked', 'setUnit']) {
    expect(reader.look().variant).toBe(variant);
    reader.goOn();
    await home.pass(3);
  }
  const isOpened = home.restart(120);
  reader.start();
  await isOpened;
  await home.pass(30);
  expect(findRecipe(home.getState(), appliance as Oven)?.timer).toMatchObject({ initial: false });
  expect(createCountdownVerdict(home).judgeNow()).toEqual([]);
});

test('a refused start ends nothing, and counts no more once the pot has taken it', async () => {
  const { home, reader, appliance, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
  await reader.act();
  appliance.nextCommand = 'refused';
  reader.look();
  await home.pass(5);
  expect([alerts(), reader.progress()]).toEqual([['gc_no_response'], '.....']);
  const [alert] = Object.values(home.getState().GlobalError.errors);
  home.dispatch(
    globalErrorActionCreators.processButtonTap({ code: 'gc_no_response', index: 0, params: alert?.params }),
  );
  await home.pass(2);
  expect((appliance as Cooker).state).toBe('pending');
  expect(await follow(1)).toBe('x....');
  await home.pass(1);
  expect(alerts()).toEqual([]);
});

test('a pot isn’t sent a step of a recipe that somebody is ending', async () => {
  const { home, reader } = await openBook('mushroom-risotto', 'cookers');
  await reader.act();
  home.dispatch(actions.deleteGuidedSession({ recipeId: 'mushroom-risotto' }));
  home.dispatch(actions.handleStepActions({ recipeId: 'mushroom-risotto', index: 0 }));
  await home.pass(10);
  expect([home.cookers[0]?.state, home.getState().Process.uniqueProcesses]).toEqual(['standby', {}]);
});

test('after a jump back the oven’s time begins when it is hot again', async () => {
  const { home, reader, follow } = await openBook('chocolate-chip-cookies', 'ovens');
  await follow(6);
  home.dispatch(actions.setInitialIndex({ recipeId: 'chocolate-chip-cookies', index: 4 }));
  await home.pass(5);
  const [oven] = home.ovens;
  expect([oven?.cook, reader.progress()]).toEqual([undefined, 'xxxx.....']);
  await reader.act();
  await home.pass(5);
  expect([oven?.cook?.stage, reader.progress()]).toEqual(['insertion', 'xxxx.....']);
  await reader.act();
  expect([oven?.cook?.stage, reader.progress()]).toEqual(['cooking', 'xxxxx....']);
});

test.each([
  ['margherita-pizza', 4, 11],
  ['chocolate-chip-cookies', 5, 6],
  ['chocolate-chip-cookies', 6, 5],
  ['salmon-bagel', 1, 4],
])(
  'a person who jumps to the baking in "%s", step %i, has it baked for its %i minutes',
  async (recipeId, index, minutes) => {
    const { home, reader, follow } = await openBook(recipeId, 'ovens');
    const [oven] = home.ovens;
    await follow(1);
    home.dispatch(actions.setInitialIndex({ recipeId, index }));
    await home.pass(5);
    for (let turn = 0; turn < PATIENCE && oven?.cook?.stage !== 'cooking'; turn += 1) await reader.act();
    const start = Date.now();
    await follow(index + 1);
    expect((Date.now() - start) / 60_000).toBeCloseTo(minutes, 0);
    expect(await follow()).toMatch(/^x+$/);
  },
);

/** Somebody opens the oven's door for a while, and may add some time before they close it. */
async function lookIn({ pass }: Kitchen['home'], oven: Oven | undefined, addedSec = 0) {
  oven?.handle({ door: 'open' });
  await pass(5);
  oven?.cook?.addTime(addedSec);
  await pass(15);
  oven?.handle({ door: 'closed' });
  await pass(3);
}

test.each([
  ['margherita-pizza', 4],
  ['chocolate-chip-cookies', 5],
])(
  '"%s" bakes on when somebody looks in seconds before step %i is over, and adds time',
  async (id, steps) => {
    const { home, reader, follow } = await openBook(id, 'ovens');
    const [oven] = home.ovens;
    const progress = await follow(steps);
    while (Number(oven?.cook?.run.reportAlert(true)?.remaining_time) > 7) await home.pass(1);
    await lookIn(home, oven, 180);
    await home.pass(170);
    expect([oven?.cook?.stage, reader.progress()]).toEqual(['cooking', progress]);
    await home.pass(20);
    expect(oven?.cook?.stage).toBe('alert');
  },
);

test('a pizza that got more time when the oven had called bakes on while somebody looks in again', async () => {
  const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
  const [oven] = home.ovens;
  await follow(4);
  while (oven?.cook?.stage !== 'alert') await home.pass(5);
  await lookIn(home, oven, 180);
  await home.pass(60);
  await lookIn(home, oven);
  expect([oven.cook?.stage, reader.progress()]).toEqual(['cooking', 'xxxx..']);
});

test.each([
  [2, 'cooking'],
  [3, 'cooking'],
  [2, 'complete'],
])(
  'a recipe that was left at step %i has come to the baking when its phone is taken up, and finds its oven %s',
  async (steps, stage) => {
    const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
    const [oven] = home.ovens;
    await follow(steps);
    let foundSec = 0;
    await home.sleep(3600, 1000, () => {
      const needsSomebody = ['insertion', 'alert'].includes(oven?.cook?.stage ?? '');
      if (needsSomebody) for (const door of ['open', 'closed']) oven?.handle({ door });
      if (oven?.cook?.stage === stage) foundSec += 1;
      return foundSec > 60;
    });
    await home.pass(10);
    expect([oven?.cook?.stage, reader.progress()]).toEqual([stage, 'xxxx..']);
  },
);

test('a recipe waits for the heat also while somebody has opened the oven’s door too early', async () => {
  const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
  const [oven] = home.ovens;
  await follow(3);
  oven?.handle({ door: 'open' });
  await home.pass(5);
  expect([oven?.cook?.stage, reader.look()]).toMatchObject(['preheat', { canPress: false }]);
  // A second press may have been on its way.
  home.dispatch(actions.handleStepActions({ recipeId: 'margherita-pizza', index: 3 }));
  await home.pass(5);
  expect(reader.progress()).toBe('xxx...');
  oven?.handle({ door: 'closed' });
  expect(await follow()).toBe('xxxxxx');
});

test('a pizza whose oven couldn’t be told to stop bakes for what was left once its power is back', async () => {
  const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
  const [oven] = home.ovens;
  await follow(4);
  await home.pass(300);
  oven?.place({ isPluggedIn: false });
  // Nobody has noticed yet.
  home.dispatch(actions.handleStepActions({ recipeId: 'margherita-pizza', index: 4 }));
  await home.pass(40);
  await home.restart(60);
  await reader.open();
  oven?.place({ isPluggedIn: true });
  await home.pass(30);
  for (let turn = 0; turn < PATIENCE && oven?.cook?.stage !== 'cooking'; turn += 1) await reader.act();
  const start = Date.now();
  await follow(5);
  expect((Date.now() - start) / 60_000).toBeCloseTo(6, 0);
});

test('a baking step that comes while the app is closed has its own time', async () => {
  const { home, reader, follow } = await openBook('chocolate-chip-cookies', 'ovens');
  await follow(5);
  await home.pass(200);
  await home.restart(200);
  await reader.open();
  expect(reader.progress()).toBe('xxxxxx...');
  const [timers = {}] = Object.values(home.getState().GlobalTimer.timers);
  expect(timers['cookies-remove']).toMatchObject({ duration: 300_000 });
  expect(await follow()).toMatch(/^x+$/);
});

test('a person who jumps to where the oven finishes the food gets what is left of its time, and ends it by hand', async () => {
  const { home, reader, follow } = await openBook('rosemary-potatoes', 'ovens');
  const [oven] = home.ovens;
  await follow(1);
  home.dispatch(actions.setInitialIndex({ recipeId: 'rosemary-potatoes', index: 5 }));
  await home.pass(5);
  for (let turn = 0; turn < PATIENCE && oven?.cook?.stage !== 'cooking'; turn += 1) await reader.act();
  expect([oven?.cook?.run.current.cooking_time, reader.progress()]).toEqual([600, 'xxxxx..']);
  expect(await follow()).toBe('xxxxxxx');
});

/** Two recipes cook on one hub. */
async function cookTwo() {
  const { home, appliance, follow } = await openBook('ribeye-steak', 'hubs');
  await follow(5);
  const [hub] = home.hubs;
  const salmon = inviteReader(home, 'dill-salmon', appliance, hub?.probes[1]);
  await salmon.open();
  for (let turn = 0; turn < 20 && !salmon.progress()?.startsWith('xxxx'); turn += 1) await salmon.act();
  expect(hub?.sessions).toHaveLength(2);
  return { home, hub, salmon };
}

test('each of two recipes whose hub loses its power says so, and sends its own step again', async () => {
  const { home, hub } = await cookTwo();
  hub?.cutPower(5);
  await home.pass(20);
  const alerts = () => Object.entries(home.getState().GlobalError.errors);
  expect(alerts().map(([, { subContent }]) => subContent)).toEqual([
    expect.stringContaining('Ribeye'),
    expect.stringContaining('Salmon'),
  ]);
  // One page is open at most.
  for (let count = 0; count < 2; count += 1) {
    const [[id, { code, params }] = ['', { code: '', params: undefined }]] = alerts();
    home.dispatch(globalErrorActionCreators.processButtonTap({ code, index: 0, params }));
    home.dispatch(globalErrorActionCreators.deleteError(id));
    await home.pass(10);
  }
  expect([hub?.sessions.length, alerts()]).toEqual([2, []]);
});

test('two steaks cook on one hub, and each recipe ends only its own', async () => {
  const { home, hub, salmon } = await cookTwo();
  home.dispatch(actions.deleteGuidedSession({ recipeId: 'ribeye-steak' }));
  await home.pass(10);
  expect(hub?.sessions.map(({ probe }) => probe)).toEqual([hub?.probes[1]]);
  expect(salmon.progress()).toMatch(/^xxxx/);
});

test('a hub’s old list, which comes late, ends no recipe', async () => {
  const { home, reader, appliance, follow, alerts } = await openBook('ribeye-steak', 'hubs');
  await follow(4);
  // It is asked for its cooks before it gets one.
  appliance.nextCommand = 'late';
  await reader.act();
  await home.pass(30);
  expect([home.hubs[0]?.sessions.length, reader.progress(), alerts()]).toEqual([1, 'xxxxx........', []]);
});

test('a recipe goes on when its cook is ended elsewhere in the app, and can begin it again', async () => {
  const { home, reader, follow, alerts } = await openBook('ribeye-steak', 'hubs');
  await follow(5);
  const [hub] = home.hubs;
  const deviceId = hub?.id ?? '';
  home.dispatch(processActionCreators.endCook({ deviceId, sessionId: hub?.sessions[0]?.id }));
  await home.pass(20);
  expect([hub?.sessions, reader.progress(), alerts()]).toEqual([[], 'xxxxx........', []]);
  await reader.act();
  expect(hub?.sessions).toHaveLength(1);
  expect(await follow(8)).toMatch(/^x{8}/);
});

test('food rests by the phone’s clock when somebody has ended its cook at the hub', async () => {
  const { home, reader, follow, alerts } = await openBook('dill-salmon', 'hubs');
  expect(await follow(5)).toBe('xxxxx..');
  const [hub] = home.hubs;
  hub?.endSession(hub.sessions[0]?.id ?? '');
  await home.pass(5);
  await follow(6);
  await reader.act();
  expect([reader.look().variant, alerts()]).toEqual(['progress', []]);
  expect(await follow()).toBe('xxxxxxx');
});

test('a recipe whose food is done needs its hub no more, which somebody has switched off: food rests by the phone’s clock', async () => {
  const { home, reader, follow, alerts } = await openBook('dill-salmon', 'hubs');
  expect(await follow(5)).toBe('xxxxx..');
  home.hubs[0]?.place({ isOnWifi: false });
  await home.pass(30);
  home.dispatch(actions.setInitialIndex({ recipeId: 'dill-salmon', index: 6 }));
  await home.pass(60);
  expect(reader.progress()).toBe('xxxxxx.');
  home.dispatch(actions.setInitialIndex({ recipeId: 'dill-salmon', index: 5 }));
  await home.pass(60);
  expect(await follow()).toBe('xxxxxxx');
  expect(alerts()).not.toContain('gc_no_response');
});

test('a steak is done whose hub was switched off after dinner, though nobody had looked at the phone by then', async () => {
  const { home, reader, follow, alerts } = await openBook('ribeye-steak', 'hubs');
  expect(await follow(5)).toBe('xxxxx........');
  const isOpened = home.restart(7200);
  setTimeout(() => home.hubs[0]?.cutPower(5), 7000_000);
  await isOpened;
  await reader.open();
  expect([home.hubs[0]?.sessions, reader.progress(), alerts()]).toEqual([[], 'xxxxxxxxxx...', []]);
  expect(await follow()).toMatch(/^x+$/);
});

test.each<[string, Kind, number, boolean]>([
  ['mushroom-risotto', 'cookers', 4, false],
  ['mushroom-risotto', 'cookers', 4, true],
  ['beef-stew', 'cookers', 2, false],
  ['ribeye-steak', 'hubs', 5, false],
  ['ribeye-steak', 'hubs', 5, true],
])(
  '"%s" keeps its place when the power of its %s fails after %i steps, and sends its cook again (app closed: %s)',
  async (recipeId, kind, steps, isClosed) => {
    const { home, reader, appliance, follow, alerts } = await openBook(recipeId, kind);
    const followed = await follow(steps);
    // A pot under pressure has only begun with its step.
    const place = recipeId === 'mushroom-risotto' ? 'xxx..' : followed;
    const [pot, hub] = [home.cookers[0], home.hubs[0]];
    const getCook = () => (kind === 'hubs' ? hub?.sessions.length : pot?.state);
    const cook = getCook();
    const closed = isClosed && home.restart(20);
    appliance.cutPower(5);
    await closed;
    await reader.open();
    await home.pass(20);
    const none = kind === 'hubs' ? 0 : 'standby';
    expect([reader.progress(), getCook(), reader.look().variant]).toEqual([place, none, 'tryAgain']);
    // A pot knows that nobody has stopped it.
    const news = isClosed && kind === 'hubs' ? 'step_unclear' : 'power_lost';
    expect(alerts()).toContain(news);

    await reader.act();
    await home.pass(2);
    expect([reader.progress(), getCook(), alerts().includes(news)]).toEqual([followed, cook, false]);
    expect(await follow()).toMatch(/^x+$/);
  },
);

test.each([
  ['has nothing to do', 2, 'standby'],
  ['waits for its key', 3, 'pending'],
])('a pot whose power fails while it %s belongs to its recipe as before', async (_, steps, state) => {
  const { home, reader, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
  await follow(steps);
  const [pot] = home.cookers;
  reader.look();
  await home.pass(3);
  expect(pot?.state).toBe(state);
  pot?.cutPower(5);
  await home.pass(50);
  expect([pot?.state, pot?.isLinked]).toEqual(['standby', true]);
  expect(await follow()).toMatch(/^x+$/);
  expect(alerts()).toEqual([]);
});

test('a pot that somebody takes out of its recipe soon after a power cut stays out', async () => {
  const { home, follow } = await openBook('mushroom-risotto', 'cookers');
  await follow(2);
  const [pot] = home.cookers;
  pot?.cutPower(5);
  await home.pass(15);
  expect(pot?.isLinked).toBe(true);
  pot?.handle({ press: 'leaveRecipe' });
  await home.pass(5);
  expect(pot?.isLinked).toBe(false);
});

function setWrongTime({ setClock, lookAtPhone }: Kitchen['home']) {
  setClock(-3600_000);
  lookAtPhone();
  return () => setClock(0);
}

test.each<[string, (home: Kitchen['home']) => () => void, offSec: number, news: string]>([
  ['hears it', () => () => {}, 5, 'power_lost'],
  ['has no network either', (home) => home.loseNetwork(), 5, 'step_unclear'],
  ['shows a wrong time', setWrongTime, 10, 'power_lost'],
])(
  'the baking stands when the oven loses its power and the phone %s: somebody is told, and the oven set up again',
  async (_, disturb, offSec, news) => {
    const { home, reader, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
    const [oven] = home.ovens;
    await follow(5);
    await home.pass(60);
    const mend = disturb(home);
    oven?.cutPower(offSec);
    await home.pass(8);
    mend();
    await home.pass(400);
    expect([reader.progress(), oven?.cook, alerts()]).toEqual(['xxxxx....', undefined, [news]]);
    await reader.act();
    await home.pass(5);
    expect([oven?.cook?.stage, alerts()]).toEqual(['preheat', []]);
    expect(await follow()).toMatch(/^x+$/);
  },
);

test('an oven whose power fails for minutes while it heats up has baked nothing, and heats again while people go on with their step', async () => {
  const { home, reader, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  const [oven] = home.ovens;
  await follow(2);
  expect(oven?.cook?.stage).toBe('preheat');
  oven?.cutPower(400);
  await home.pass(420);
  expect([oven?.cook, alerts()]).toEqual([undefined, ['power_lost']]);
  await reader.act();
  await home.pass(5);
  expect([oven?.cook?.stage, reader.progress()]).toEqual(['preheat', 'xx.......']);
  expect(await follow()).toMatch(/^x+$/);
});

test('somebody hears of cookies whose oven was without power for longer than they had to bake', async () => {
  const { home, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  await follow(5);
  home.ovens[0]?.cutPower(900);
  await home.pass(930);
  expect(alerts()).toEqual(['step_unclear']);
});

test.each<[string, (oven: Oven) => void, string[]]>([
  // It may as well have been switched off then.
  [
    'loses its power while the phone’s line to the cloud is broken',
    (oven) => oven.restart(),
    ['step_unclear'],
  ],
  ['is switched off soon after that', () => {}, ['step_stopped']],
])('the phone tells what it knows of an oven that %s', async (_, happen, news) => {
  const { home, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await follow(5);
  await home.pass(60);
  const { broker } = home.cloud;
  broker.mood = 'refusing';
  broker.disconnect();
  await home.pass(2);
  happen(oven);
  await home.pass(10);
  broker.mood = 'working';
  await home.pass(15);
  oven.handle({ press: 'cancel' });
  await home.pass(15);
  expect([oven.cook, alerts()]).toEqual([undefined, news]);
});

test('an oven that somebody has taken over while the phone slept hasn’t lost its power, and bakes for the recipe again later', async () => {
  const { home, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await follow(5);
  await home.pass(60);
  const isAwake = home.sleep(30);
  oven.handle({ press: 'cancel' });
  const toast = {
    method_id: 'one',
    cooking_method: 'METHOD_TOAST',
    cooking_time: 300,
    target_cavity_temp: 350,
  };
  const settings = { type: 'MANUAL', name: 'Toast', cooking_methods: [toast] };
  oven.take('cooking-session/start', { session_id: 'theirs', settings }, () => {});
  oven.handle({ press: 'start' });
  await isAwake;
  await home.pass(15);
  expect([oven.cook?.id, alerts()]).toEqual(['theirs', ['step_replaced']]);
  oven.handle({ press: 'cancel' });
  await home.pass(5);
  expect(await follow()).toMatch(/^x+$/);
});

test('a pot that another recipe takes isn’t driven by the first any more', async () => {
  const { home, reader, appliance, follow } = await openBook('mushroom-risotto', 'cookers');
  await follow(1);
  const stew = inviteReader(home, 'beef-stew', appliance);
  await stew.open();
  await stew.act();
  await reader.open();
  expect(reader.look().variant).toBe('notLinked');
  expect(stew.look().variant).toBe('next');
});

test('a recipe can be ended while its pot cooks something else, which goes on', async () => {
  const { home, follow, alerts } = await openBook('beef-stew', 'cookers');
  await follow(1);
  const [pot] = home.cookers;
  pot?.cancel();
  pot?.takeCook({ category: 2, session_id: 7, cooking_method: 3, cooking_time: 3600 });
  pot?.pressStart();
  await home.pass(5);
  home.dispatch(actions.deleteGuidedSession({ recipeId: 'beef-stew' }));
  await home.pass(10);
  expect([pot?.isLinked, pot?.cook.session_id, pot?.state, alerts()]).toEqual([false, 7, 'cooking', []]);
});
