/*
 * Cooks whole recipes against simulated appliances and checks that the app's state stays in line
 * with them through restarts, lost connections, power cuts and interference by the user. A test
 * opens a recipe with openBook, advances it with follow or single calls of act, then disturbs the
 * phone, the appliance or the cloud. Simulated time must pass before the result is read, since
 * messages and timers only take effect then. Progress is a string with one character per step, 'x'
 * for done and '.' for open, so 'xxx..' means that three of five steps are done.
 */
import { expect, test, vi } from 'vitest';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import { createCountdownCheck, findRecipe } from '@/testing/soak/countdowns';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { shareFriendsAppliance } from '@/testing/soak/sharedAppliance';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../../simulator/appliances/oven/oven';

// Vitest moves these mocks above the imports, so the modules imported here already get the
// replacements. For the same reason the factories import their helpers dynamically. The MQTT
// helper also receives the loader of the real module.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
// Both platform modules are replaced by the same module, so what the app sees of the phone and of
// its network comes from one place.
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * The values are also keys of the simulated home. openBook uses them to pick the first appliance
 * of that kind.
 */
type Kind = 'cookers' | 'hubs' | 'ovens';
/**
 * Limits the loops that wait for a recipe or an oven. A recipe that gets stuck then fails at the
 * next expectation instead of looping forever.
 */
const MAX_TURNS = 600;

/** Simulated kitchen, with a recipe open on the phone. */
async function openBook(recipeId: string, kind: Kind) {
  const home = await startHomeSimulation(() => 0.5);
  const [appliance] = home[kind];
  if (!appliance) throw new Error(`There are no ${kind}`);
  await home.pass(5);
  const reader = createRecipeFollower(home, recipeId, appliance);
  await reader.open();
  // Index of the last completed step, or -1 if there is none or no progress yet. For 'xxx..' it is
  // 2, so done() + 1 is the number of steps done. Only the last 'x' counts, so an open step before
  // it would go unnoticed here. That's why tests also compare the whole string.
  const done = () => reader.progress()?.lastIndexOf('x') ?? -1;
  /** Follows the recipe until this many steps are done. By default all. */
  async function follow(steps = reader.progress()?.length ?? 0) {
    // Progress is read again before each turn, so nothing is pressed if the target is already
    // reached. Reaching the turn limit throws no error. The caller has to check the returned
    // progress.
    for (let turn = 0; turn < MAX_TURNS && done() + 1 < steps; turn += 1) await reader.act();
    return reader.progress();
  }
  // Reads the store at each call, so the result is current. Codes come in the order of the store's
  // entries, which matters to tests that compare whole lists.
  const alerts = () => Object.values(home.getState().GlobalError.errors).map(({ code }) => code);
  return { home, reader, appliance, follow, alerts };
}

test.each<[string, Kind]>([
  ['beef-stew', 'cookers'],
  ['ribeye-steak', 'hubs'],
  ['chocolate-chip-cookies', 'ovens'],
])('"%s" can be cooked to its end, even if the app is closed in between', async (recipeId, kind) => {
  const { home, reader, follow, alerts } = await openBook(recipeId, kind);
  // The app is closed after two, five and six steps. The pattern demands that the done steps form
  // an unbroken start of the string and that at least one step is still open, so each restart
  // really happens in the middle of the recipe.
  for (const steps of [2, 5, 6]) {
    expect(await follow(steps)).toMatch(/^x+\.+$/);
    await home.restart(20);
    // The recipe has to be opened again after a restart, before it can be followed any further.
    await reader.open();
  }
  expect(await follow()).toMatch(/^x+$/);
  expect(alerts()).toEqual([]);
});

type Kitchen = Awaited<ReturnType<typeof openBook>>;

/** Ways to keep the app from noticing that the user starts the cooker. Each one restores the connection afterwards. */
const obstacles: Record<string, (kitchen: Kitchen) => Promise<unknown>> = {
  async 'the app is closed'({ home, reader }) {
    // The restart is awaited only after Start was pressed, so the press happens during the 20
    // seconds in which the app is closed. Awaiting it at once would let the app see the start as
    // it happens.
    const closed = home.restart(20);
    reader.pressStart();
    await closed;
    await reader.open();
  },
  async 'the phone has no network'({ home, reader }) {
    // The network is lost before the press and returns a minute later, so the app can learn of the
    // start only from what the cooker reports after that.
    const reconnect = home.loseNetwork();
    reader.pressStart();
    await home.pass(60);
    reconnect();
  },
  async 'the pot has no Wi-Fi'({ home, appliance, reader }) {
    // Here the phone stays online and only the appliance drops out, so the app has to cope with a
    // silent cooker rather than with its own lost connection.
    appliance.setConnectivity({ isOnWifi: false });
    reader.pressStart();
    await home.pass(60);
    appliance.setConnectivity({ isOnWifi: true });
  },
};

test.each(Object.keys(obstacles))('a cooker that is started while %s cooks only once', async (obstacle) => {
  const kitchen = await openBook('mushroom-risotto', 'cookers');
  const { home, reader, follow } = kitchen;
  await follow(3);
  reader.refreshPage();
  await home.pass(3);
  const [cooker] = home.cookers;
  // Makes sure that the obstacle hits the right moment: the cooker has received its cook and waits
  // for Start, while the fourth step is still open.
  expect([cooker?.state, reader.progress()]).toEqual(['pending', 'xxx..']);

  await obstacles[obstacle]?.(kitchen);
  await home.pass(30);
  // The step with the pressure cook counts as done once the cook has begun, so 'xxxx.' goes
  // together with 'buildPressure' and not with the end of the cook.
  expect([cooker?.state, reader.progress()]).toEqual(['buildPressure', 'xxxx.']);
  expect(await follow()).toBe('xxxxx');
  // The recipe may reach its end only with this one cook. A cook sent again after the obstacle
  // would leave the cooker waiting or cooking instead of 'done'.
  expect(cooker?.state).toBe('done');
});

test('the cooker also gets commands that the user sends right after opening the app', async () => {
  const { home, reader, alerts } = await openBook('mushroom-risotto', 'cookers');
  // In each turn the phone sleeps for two minutes and the page button is pressed half a second
  // after it wakes up, when the connection may not be ready yet. The loop ends early once no step
  // is open. If commands got lost, 20 turns wouldn't complete the five steps.
  for (let turn = 0; turn < 20 && reader.progress()?.includes('.'); turn += 1) {
    await home.sleep(120);
    await home.pass(0.5);
    reader.pressPageButton();
    await home.pass(15);
    reader.pressStart();
  }
  expect([reader.progress(), alerts()]).toEqual(['xxxxx', []]);
});

test('after a cooker’s error, with the phone offline, the recipe continues once the error is fixed', async () => {
  const { home, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
  await follow(4);
  await home.pass(60);
  // The phone goes offline first, so it learns of the error and of the lost link together when it
  // reconnects.
  const reconnect = home.loseNetwork();
  await home.pass(20);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no pot');
  cooker.isLinked = false;
  cooker.handle({ error: 8 });
  await home.pass(20);
  reconnect();
  await home.pass(60);
  // The alert's code contains the number of the cooker's error, here 8. Exactly one alert is
  // expected, so the lost link must not add another.
  expect(alerts()).toEqual(['oe_8']);
  // Error 0 clears the cooker's error. After that the recipe must finish without being opened
  // again.
  cooker.handle({ error: 0 });
  expect(await follow()).toBe('xxxxx');
});

test('a recipe continues when its cooker is shared with the user again', async () => {
  const { home, reader, appliance, follow } = await openBook('mushroom-risotto', 'cookers');
  const share = shareFriendsAppliance(home, appliance.id);
  await home.pass(10);
  await follow(4);
  share.end();
  // The cooker stays out of the user's reach for half an hour. Progress must be the same 'xxxx.'
  // afterwards, neither reset nor moved ahead.
  await home.pass(1800);
  share.shareAgain();
  await home.pass(10);
  expect(reader.progress()).toBe('xxxx.');
  expect(await follow()).toBe('xxxxx');
});

/**
 * Something that happens to the cooker while it isn't shared. It can let time pass itself. Its
 * result is awaited, so plain and async functions both work.
 */
type Event = (cooker: Cooker, pass: (seconds: number) => Promise<void>) => unknown;

/**
 * The recipe's cook is cancelled before the other one is taken and started. The new cook has a
 * session_id of its own, which the test compares later.
 */
const cookForAnother: Event = (cooker) => {
  cooker.cancel();
  cooker.takeCook({ category: 2, session_id: 7, cooking_method: 1, cooking_time: 3600, gc_link: 0 });
  cooker.pressStart();
};

test.each<[string, Event, string[]]>([
  ['cooks for another phone', cookForAnother, ['gc_unlink_error']],
  [
    'was paused for a minute',
    async (cooker, pass) => {
      cooker.stop();
      await pass(60);
      cooker.pressStart();
    },
    [],
  ],
  ['lost power', (cooker) => cooker.cutPower(5), ['power_lost']],
])(
  'after a cooker that %s is shared again, the recipe’s time and alerts are right',
  async (_, disturb, expectedAlerts) => {
    const { home, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
    const [cooker] = home.cookers;
    if (!cooker) throw new Error('There is no pot');
    const share = shareFriendsAppliance(home, cooker.id);
    const countdowns = createCountdownCheck(home);
    await home.pass(10);
    await follow(4);
    // follow(4) can return while the cooker is still building pressure, since the step counts as
    // done by then. The check of the running timer needs the 'cooking' state.
    while (cooker.state !== 'cooking') await home.pass(5);
    await home.pass(20);
    expect(findRecipe(home.getState(), cooker)?.timer).toMatchObject({ pause: false });
    share.end();
    await home.pass(10);
    await disturb(cooker, home.pass);
    // Read after the disturbance and before the cooker is shared again. If the id is the same at
    // the end, the app has left alone whatever cook it found, be it the recipe's own or the other
    // phone's with id 7.
    const cook = cooker.cook.session_id;
    share.shareAgain();
    await home.pass(20);
    expect(countdowns.checkNow()).toEqual([]);
    expect([alerts(), cooker.cook.session_id]).toEqual([expectedAlerts, cook]);
  },
);

test('a step’s time runs if the oven was started while the app was closed', async () => {
  const { home, reader, appliance } = await openBook('milk-rolls', 'ovens');
  // The page asks for two things before the oven can start, in this order. Each is checked before
  // the button is pressed, because the press leads on to the next one.
  for (const variant of ['notLinked', 'setUnit']) {
    expect(reader.refreshPage().variant).toBe(variant);
    reader.pressPageButton();
    await home.pass(3);
  }
  // Start is pressed while the app is closed for two minutes, so the step's time can't come from
  // seeing the press. It has to be derived after reopening from what the oven reports.
  const reopening = home.restart(120);
  reader.pressStart();
  await reopening;
  await home.pass(30);
  expect(findRecipe(home.getState(), appliance as Oven)?.timer).toMatchObject({ initial: false });
  expect(createCountdownCheck(home).checkNow()).toEqual([]);
});

test('after a refused start the recipe stays at its step, and the alert disappears once the cooker accepts the step', async () => {
  const { home, reader, appliance, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
  await reader.act();
  // Has to be set before the page is refreshed, so that it applies to the command that follows the
  // refresh.
  appliance.nextCommand = 'refused';
  reader.refreshPage();
  await home.pass(5);
  expect([alerts(), reader.progress()]).toEqual([['gc_no_response'], '.....']);
  const [alert] = Object.values(home.getState().GlobalError.errors);
  // Taps the alert's first button. The alert's own params are passed on, since they tell the
  // handler what the alert refers to. The cooker must then be 'pending', which shows that the step
  // was sent again.
  home.dispatch(
    globalErrorActionCreators.processButtonTap({ code: 'gc_no_response', index: 0, params: alert?.params }),
  );
  await home.pass(2);
  expect((appliance as Cooker).state).toBe('pending');
  expect(await follow(1)).toBe('x....');
  await home.pass(1);
  // The alert may go only after the cooker has accepted the step, hence the extra second.
  expect(alerts()).toEqual([]);
});

test('the cooker isn’t sent a step of a recipe that is being ended', async () => {
  const { home, reader } = await openBook('mushroom-risotto', 'cookers');
  await reader.act();
  // No time passes between the two actions, so the request to handle the step comes while the
  // session is still being ended. The cooker must stay in standby and no process may be left over.
  home.dispatch(actions.deleteGuidedSession({ recipeId: 'mushroom-risotto' }));
  home.dispatch(actions.handleStepActions({ recipeId: 'mushroom-risotto', index: 0 }));
  await home.pass(10);
  expect([home.cookers[0]?.state, home.getState().Process.uniqueProcesses]).toEqual(['standby', {}]);
});

test('after a jump back, the oven’s time starts when the oven is hot again', async () => {
  const { home, reader, follow } = await openBook('chocolate-chip-cookies', 'ovens');
  await follow(6);
  // The index counts from 0, so a jump to 4 leaves four steps done. Six were done before. The
  // oven's old cook has to be gone as well, since it belongs to a later point of the recipe.
  home.dispatch(actions.setInitialIndex({ recipeId: 'chocolate-chip-cookies', index: 4 }));
  await home.pass(5);
  const [oven] = home.ovens;
  expect([oven?.cook, reader.progress()]).toEqual([undefined, 'xxxx.....']);
  await reader.act();
  await home.pass(5);
  // The oven is hot and waits for the food. The baking step stays open until the next turn, when
  // the stage changes to 'cooking'. Counting it earlier would include the wait in its time.
  expect([oven?.cook?.stage, reader.progress()]).toEqual(['insertion', 'xxxx.....']);
  await reader.act();
  expect([oven?.cook?.stage, reader.progress()]).toEqual(['cooking', 'xxxxx....']);
});

test.each([
  ['margherita-pizza', 4, 11],
  ['chocolate-chip-cookies', 5, 6],
  ['chocolate-chip-cookies', 6, 5],
  ['salmon-bagel', 1, 4],
])('after a jump into "%s" at step %i, the oven bakes for %i minutes', async (recipeId, index, minutes) => {
  const { home, reader, follow } = await openBook(recipeId, 'ovens');
  const [oven] = home.ovens;
  await follow(1);
  home.dispatch(actions.setInitialIndex({ recipeId, index }));
  await home.pass(5);
  // Acts until the oven really bakes, so that heating up and inserting the food aren't part of the
  // measured time.
  for (let turn = 0; turn < MAX_TURNS && oven?.cook?.stage !== 'cooking'; turn += 1) await reader.act();
  const start = Date.now();
  await follow(index + 1);
  // With 0 digits, toBeCloseTo accepts a difference of less than half a minute. For the pizza's 11
  // minutes that is more than 10.5 and less than 11.5. Date.now() follows the simulated time.
  // Measuring ends when the step at the index is done, for index 4 at five steps.
  expect((Date.now() - start) / 60_000).toBeCloseTo(minutes, 0);
  expect(await follow()).toMatch(/^x+$/);
});

/** Opens the oven's door for a while, and may add time before closing it. */
async function openDoorBriefly({ pass }: Kitchen['home'], oven: Oven | undefined, addedSec = 0) {
  // The door is open for 20 seconds in total. Time is added after 5 of them, while it's still
  // open, and 3 more seconds pass after closing so that the app can react.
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
  '"%s" continues to bake if the user opens the door just before the end of step %i and adds time',
  async (id, steps) => {
    const { home, reader, follow } = await openBook(id, 'ovens');
    const [oven] = home.ovens;
    const progress = await follow(steps);
    // Stops with at most 7 seconds left, just before the step ends. Without a remaining time the
    // comparison is with NaN and the loop ends too.
    while (Number(oven?.cook?.run.reportAlert(true)?.remaining_time) > 7) await home.pass(1);
    await openDoorBriefly(home, oven, 180);
    // The numbers rely on the time standing still while the door is open. About 7 seconds are
    // left, plus 180 makes 187. After closing, 3 + 170 seconds pass, which leaves about 14, so the
    // oven must still bake. Another 20 seconds bring it to its alert.
    await home.pass(170);
    expect([oven?.cook?.stage, reader.progress()]).toEqual(['cooking', progress]);
    await home.pass(20);
    expect(oven?.cook?.stage).toBe('alert');
  },
);

test('a pizza that got more time after the oven’s alert continues to bake when the door is opened again', async () => {
  const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
  const [oven] = home.ovens;
  await follow(4);
  // Unlike in the test before, the baking time has already run out when the user adds three
  // minutes.
  while (oven?.cook?.stage !== 'alert') await home.pass(5);
  await openDoorBriefly(home, oven, 180);
  await home.pass(60);
  // The second opening adds no time and comes about a minute into the extra three. It must not be
  // taken as the user removing the finished pizza, so the fifth step stays open.
  await openDoorBriefly(home, oven);
  expect([oven.cook?.stage, reader.progress()]).toEqual(['cooking', 'xxxx..']);
});

test.each([
  [2, 'cooking'],
  [3, 'cooking'],
  [2, 'complete'],
])(
  'a recipe that was left at step %i is at the baking step when the app is opened again, with its oven %s',
  async (steps, stage) => {
    const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
    const [oven] = home.ovens;
    await follow(steps);
    let foundSec = 0;
    // The callback plays the user while the phone sleeps. It opens and closes the door whenever
    // the oven waits for food or signals the end. It returns true from the 61st time that it finds
    // the wanted stage, so the oven has been in that stage for a while when the app wakes up.
    await home.sleep(3600, 1000, () => {
      const needsUser = ['insertion', 'alert'].includes(oven?.cook?.stage ?? '');
      if (needsUser) for (const door of ['open', 'closed']) oven?.handle({ door });
      if (oven?.cook?.stage === stage) foundSec += 1;
      return foundSec > 60;
    });
    await home.pass(10);
    // Whether two or three steps were done before, four must be done now, because the oven went on
    // without the app.
    expect([oven?.cook?.stage, reader.progress()]).toEqual([stage, 'xxxx..']);
  },
);

test('the recipe waits for the hot oven, even if the user opens the door too early', async () => {
  const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
  const [oven] = home.ovens;
  await follow(3);
  oven?.handle({ door: 'open' });
  await home.pass(5);
  // Only the fields given here are compared. The button has to be disabled while the oven heats
  // up.
  expect([oven?.cook?.stage, reader.refreshPage()]).toMatchObject(['preheat', { canPress: false }]);
  // Press the button once more. Such a press may have been on its way when the door was opened.
  home.dispatch(actions.handleStepActions({ recipeId: 'margherita-pizza', index: 3 }));
  // The press is for index 3, the fourth step. It must be ignored during preheating, so three
  // steps stay done.
  await home.pass(5);
  expect(reader.progress()).toBe('xxx...');
  oven?.handle({ door: 'closed' });
  expect(await follow()).toBe('xxxxxx');
});

test('a pizza whose oven couldn’t be stopped bakes for the remaining time after a power cut', async () => {
  const { home, reader, follow } = await openBook('margherita-pizza', 'ovens');
  const [oven] = home.ovens;
  await follow(4);
  await home.pass(300);
  // The oven is unplugged before the next action, so a command to stop it can't arrive. It stays
  // unplugged through the restart of the app, until the recipe is open again.
  oven?.setConnectivity({ isPluggedIn: false });
  // Continue before the app knows about the power cut.
  home.dispatch(actions.handleStepActions({ recipeId: 'margherita-pizza', index: 4 }));
  await home.pass(40);
  await home.restart(60);
  await reader.open();
  oven?.setConnectivity({ isPluggedIn: true });
  await home.pass(30);
  for (let turn = 0; turn < MAX_TURNS && oven?.cook?.stage !== 'cooking'; turn += 1) await reader.act();
  const start = Date.now();
  await follow(5);
  // This step bakes for 11 minutes, and 5 of them (300 seconds) had passed before the power cut.
  // That leaves 6. A result near 11 would mean that the bake began anew.
  expect((Date.now() - start) / 60_000).toBeCloseTo(6, 0);
});

test('a baking step that begins while the app is closed gets its own time', async () => {
  const { home, reader, follow } = await openBook('chocolate-chip-cookies', 'ovens');
  await follow(5);
  // The step after the fifth bakes for 6 minutes, or 360 seconds. 200 seconds pass with the app
  // open and 200 with it closed, so the change to the next step falls into the time when it's
  // closed.
  await home.pass(200);
  await home.restart(200);
  await reader.open();
  expect(reader.progress()).toBe('xxxxxx...');
  const [timers = {}] = Object.values(home.getState().GlobalTimer.timers);
  // The timer must have the full 5 minutes of the new step, in milliseconds, not the sum of both
  // steps or the rest of the previous one.
  expect(timers['cookies-remove']).toMatchObject({ duration: 300_000 });
  expect(await follow()).toMatch(/^x+$/);
});

test('after a jump to the last baking step, the oven only bakes for the time of that step, and the user ends it', async () => {
  const { home, reader, follow } = await openBook('rosemary-potatoes', 'ovens');
  const [oven] = home.ovens;
  await follow(1);
  home.dispatch(actions.setInitialIndex({ recipeId: 'rosemary-potatoes', index: 5 }));
  await home.pass(5);
  for (let turn = 0; turn < MAX_TURNS && oven?.cook?.stage !== 'cooking'; turn += 1) await reader.act();
  // 600 seconds are the 10 minutes of this step alone. Time for baking steps that the jump skipped
  // must not be included.
  expect([oven?.cook?.run.current.cooking_time, reader.progress()]).toEqual([600, 'xxxxx..']);
  expect(await follow()).toBe('xxxxxxx');
});

/**
 * Brings two recipes to the point where both cook on the same hub. The second one gets the hub's
 * second probe, so that their cooks stay apart. The check for two sessions keeps the tests that
 * build on this from passing with only one cook.
 */
async function cookTwo() {
  const { home, appliance, follow } = await openBook('ribeye-steak', 'hubs');
  await follow(5);
  const [hub] = home.hubs;
  const salmon = createRecipeFollower(home, 'dill-salmon', appliance, hub?.probes[1]);
  await salmon.open();
  for (let turn = 0; turn < 20 && !salmon.progress()?.startsWith('xxxx'); turn += 1) await salmon.act();
  expect(hub?.sessions).toHaveLength(2);
  return { home, hub, salmon };
}

test('after a hub’s power cut, each of its two recipes alerts the user and resends its own step', async () => {
  const { home, hub } = await cookTwo();
  hub?.cutPower(5);
  await home.pass(20);
  const alerts = () => Object.entries(home.getState().GlobalError.errors);
  // The texts show that each recipe has an alert of its own, instead of one alert for the hub.
  expect(alerts().map(([, { subContent }]) => subContent)).toEqual([
    expect.stringContaining('Ribeye'),
    expect.stringContaining('Salmon'),
  ]);
  // Press the button of each alert. At most one of the two recipes has its page open.
  for (let count = 0; count < 2; count += 1) {
    // Takes whichever alert is first. Deleting it below is what makes the next round reach the
    // other one. The default values keep the destructuring from throwing if no alert is left.
    const [[id, { code, params }] = ['', { code: '', params: undefined }]] = alerts();
    home.dispatch(globalErrorActionCreators.processButtonTap({ code, index: 0, params }));
    home.dispatch(globalErrorActionCreators.deleteError(id));
    await home.pass(10);
  }
  expect([hub?.sessions.length, alerts()]).toEqual([2, []]);
});

test('ending one of two recipes on a hub doesn’t affect the cook of the other', async () => {
  const { home, hub, salmon } = await cookTwo();
  home.dispatch(actions.deleteGuidedSession({ recipeId: 'ribeye-steak' }));
  await home.pass(10);
  // Comparing the probe, not just the number of sessions, shows that the salmon's cook is the one
  // that remains.
  expect(hub?.sessions.map(({ probe }) => probe)).toEqual([hub?.probes[1]]);
  expect(salmon.progress()).toMatch(/^xxxx/);
});

test('an outdated list of cooks that the hub sends late ends no recipe', async () => {
  const { home, reader, appliance, follow, alerts } = await openBook('ribeye-steak', 'hubs');
  await follow(4);
  // Delay the hub's list of cooks, which the app requests before it starts a cook.
  appliance.nextCommand = 'late';
  await reader.act();
  // Long enough for the delayed list to arrive after the cook has started. That list doesn't
  // contain the new cook yet, and the app must not conclude from it that the cook has ended.
  await home.pass(30);
  expect([home.hubs[0]?.sessions.length, reader.progress(), alerts()]).toEqual([1, 'xxxxx........', []]);
});

test('a recipe continues when its cook is ended elsewhere in the app, and can start it again', async () => {
  const { home, reader, follow, alerts } = await openBook('ribeye-steak', 'hubs');
  await follow(5);
  const [hub] = home.hubs;
  const deviceId = hub?.id ?? '';
  // Ends the cook through the general process action instead of the recipe. As the user did this
  // on purpose, no alert is expected and the five steps stay done.
  home.dispatch(processActionCreators.endCook({ deviceId, sessionId: hub?.sessions[0]?.id }));
  await home.pass(20);
  expect([hub?.sessions, reader.progress(), alerts()]).toEqual([[], 'xxxxx........', []]);
  await reader.act();
  // The next turn must start a new cook for the same step, without a jump back in the recipe.
  expect(hub?.sessions).toHaveLength(1);
  expect(await follow(8)).toMatch(/^x{8}/);
});

test('the phone times the food’s rest if the cook was ended at the hub', async () => {
  const { home, reader, follow, alerts } = await openBook('dill-salmon', 'hubs');
  expect(await follow(5)).toBe('xxxxx..');
  const [hub] = home.hubs;
  // Ended at the hub itself, so the app only hears of it through the hub's report.
  hub?.endSession(hub.sessions[0]?.id ?? '');
  await home.pass(5);
  await follow(6);
  await reader.act();
  expect([reader.refreshPage().variant, alerts()]).toEqual(['progress', []]);
  expect(await follow()).toBe('xxxxxxx');
});

test('once the food is done, the phone times its rest, even if the hub was switched off', async () => {
  const { home, reader, follow, alerts } = await openBook('dill-salmon', 'hubs');
  expect(await follow(5)).toBe('xxxxx..');
  // The hub stays offline until the end of the test. From here on the rest can only be timed by
  // the phone.
  home.hubs[0]?.setConnectivity({ isOnWifi: false });
  await home.pass(30);
  home.dispatch(actions.setInitialIndex({ recipeId: 'dill-salmon', index: 6 }));
  await home.pass(60);
  expect(reader.progress()).toBe('xxxxxx.');
  // Going back from the last step to the one before makes the recipe pass through the change to
  // the rest once more, still without a hub.
  home.dispatch(actions.setInitialIndex({ recipeId: 'dill-salmon', index: 5 }));
  await home.pass(60);
  expect(await follow()).toBe('xxxxxxx');
  // Other alerts are allowed here. Only a complaint about the unanswered hub would be wrong, since
  // the recipe no longer needs it.
  expect(alerts()).not.toContain('gc_no_response');
});

test('a steak counts as done if its hub was switched off hours later, with the app closed', async () => {
  const { home, reader, follow, alerts } = await openBook('ribeye-steak', 'hubs');
  expect(await follow(5)).toBe('xxxxx........');
  const reopening = home.restart(7200);
  // Scheduled before the restart is awaited, in milliseconds of simulated time. The cut comes
  // after 7000 of the 7200 seconds, so the app opens 200 seconds later and finds a hub without any
  // cook.
  setTimeout(() => home.hubs[0]?.cutPower(5), 7000_000);
  await reopening;
  await reader.open();
  // The empty hub must not be read as an interrupted cook. Ten steps count as done and no alert
  // appears, because the steak was finished long before the cut.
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
  '"%s" keeps its place after a power cut of its %s at step %i, and resends its cook (app closed: %s)',
  async (recipeId, kind, steps, isClosed) => {
    const { home, reader, appliance, follow, alerts } = await openBook(recipeId, kind);
    const followed = await follow(steps);
    // The step with the pressure cook counted as done when the cook began. The power cut has reopened it.
    const place = recipeId === 'mushroom-risotto' ? 'xxx..' : followed;
    const [cooker, hub] = [home.cookers[0], home.hubs[0]];
    // Gives one comparable value for either kind of appliance: the number of cooks for a hub, the
    // state for a cooker. It's read before the cut, after it and after the cook was sent again.
    const getCook = () => (kind === 'hubs' ? hub?.sessions.length : cooker?.state);
    const cook = getCook();
    // If the app stays open this is false, and awaiting it below does nothing. Otherwise the power
    // cut happens during the 20 seconds in which the app is closed.
    const closed = isClosed && home.restart(20);
    appliance.cutPower(5);
    await closed;
    await reader.open();
    await home.pass(20);
    const none = kind === 'hubs' ? 0 : 'standby';
    expect([reader.progress(), getCook(), reader.refreshPage().variant]).toEqual([place, none, 'tryAgain']);
    // If the app was closed, a hub's cook may also have been stopped by the user. Only the reports of cookers show the
    // difference.
    const expectedAlert = isClosed && kind === 'hubs' ? 'step_unclear' : 'power_lost';
    expect(alerts()).toContain(expectedAlert);

    await reader.act();
    await home.pass(2);
    // One turn must restore everything that was there before the cut. For the risotto, progress
    // goes from 'xxx..' back to 'xxxx.' and the cooker returns to its earlier state.
    expect([reader.progress(), getCook(), alerts().includes(expectedAlert)]).toEqual([followed, cook, false]);
    expect(await follow()).toMatch(/^x+$/);
  },
);

test.each([
  ['is idle', 2, 'standby'],
  ['waits for its Start button', 3, 'pending'],
])('a cooker that loses power while it %s stays linked to its recipe', async (_, steps, state) => {
  const { home, reader, follow, alerts } = await openBook('mushroom-risotto', 'cookers');
  await follow(steps);
  const [cooker] = home.cookers;
  reader.refreshPage();
  await home.pass(3);
  // Confirms that no cook is running yet in either case. That is why the power cut must not lead
  // to an alert at the end.
  expect(cooker?.state).toBe(state);
  cooker?.cutPower(5);
  await home.pass(50);
  // A waiting cooker also falls back to standby. The link has to be there again by then, as the
  // recipe couldn't go on without it.
  expect([cooker?.state, cooker?.isLinked]).toEqual(['standby', true]);
  expect(await follow()).toMatch(/^x+$/);
  expect(alerts()).toEqual([]);
});

test('a cooker that is taken out of its recipe soon after a power cut isn’t linked again', async () => {
  const { home, follow } = await openBook('mushroom-risotto', 'cookers');
  await follow(2);
  const [cooker] = home.cookers;
  cooker?.cutPower(5);
  await home.pass(15);
  expect(cooker?.isLinked).toBe(true);
  // The user leaves the recipe at the cooker just seconds after the link was restored. The app
  // must tell this from a link lost through the power cut and leave the cooker alone.
  cooker?.handle({ press: 'leaveRecipe' });
  await home.pass(5);
  expect(cooker?.isLinked).toBe(false);
});

/**
 * Sets the phone's clock back by an hour and reopens the app, so that the app starts with the
 * wrong time. The returned function removes the offset again.
 */
function setWrongTime({ setClock, reopenApp }: Kitchen['home']) {
  setClock(-3600_000);
  reopenApp();
  return () => setClock(0);
}

// Each disturbance returns the function that undoes it. An offline phone can't see what happened
// to the oven, so the alert leaves the reason open. With a wrong clock the reason must still be
// recognized.
test.each<[string, (home: Kitchen['home']) => () => void, offSec: number, news: string]>([
  ['is online', () => () => {}, 5, 'power_lost'],
  ['is offline', (home) => home.loseNetwork(), 5, 'step_unclear'],
  ['shows a wrong time', setWrongTime, 10, 'power_lost'],
])(
  'when the oven loses power and the phone %s, baking pauses and the user can restart it',
  async (_, disturb, offSec, expectedAlert) => {
    const { home, reader, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
    const [oven] = home.ovens;
    await follow(5);
    await home.pass(60);
    const restore = disturb(home);
    oven?.cutPower(offSec);
    // After 8 seconds a cut of 5 is over, so the phone comes back to an oven that has power again.
    // A cut of 10 is still going on when the clock is corrected.
    await home.pass(8);
    restore();
    // The interrupted step takes 6 minutes. With the 60 seconds from before, far more than that
    // has passed by now. Progress would have moved on if the phone had simply kept counting.
    await home.pass(400);
    expect([reader.progress(), oven?.cook, alerts()]).toEqual(['xxxxx....', undefined, [expectedAlert]]);
    await reader.act();
    await home.pass(5);
    expect([oven?.cook?.stage, alerts()]).toEqual(['preheat', []]);
    expect(await follow()).toMatch(/^x+$/);
  },
);

test('after minutes without power while heating up, the oven heats again and the recipe continues', async () => {
  const { home, reader, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  const [oven] = home.ovens;
  await follow(2);
  expect(oven?.cook?.stage).toBe('preheat');
  // Nearly seven minutes without power. The check comes 20 seconds after power returns, which
  // gives the oven time to report.
  oven?.cutPower(400);
  await home.pass(420);
  expect([oven?.cook, alerts()]).toEqual([undefined, ['power_lost']]);
  await reader.act();
  await home.pass(5);
  // Heating starts over, but the two completed steps must not be reopened.
  expect([oven?.cook?.stage, reader.progress()]).toEqual(['preheat', 'xx.......']);
  expect(await follow()).toMatch(/^x+$/);
});

test('the user is alerted if the oven had no power for longer than the baking time', async () => {
  const { home, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  await follow(5);
  // The two baking steps of 6 and 5 minutes take 660 seconds together. After 900 seconds without
  // power the app can't tell whether the food was finished, so it has to ask the user instead of
  // moving on.
  home.ovens[0]?.cutPower(900);
  await home.pass(930);
  expect(alerts()).toEqual(['step_unclear']);
});

test.each<[string, (oven: Oven) => void, string[]]>([
  // The alert leaves the reason open, since the oven may just as well have been switched off.
  ['loses power while the phone has no connection to the cloud', (oven) => oven.restart(), ['step_unclear']],
  ['is switched off soon after the phone has reconnected', () => {}, ['step_stopped']],
])('the user gets the right alert for an oven that %s', async (_, disturb, expectedAlerts) => {
  const { home, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await follow(5);
  await home.pass(60);
  const { broker } = home.cloud;
  // The broker has to refuse connections before the phone is cut off. Otherwise the phone could
  // reconnect at once and would see what happens to the oven.
  broker.mode = 'refusing';
  broker.disconnect();
  await home.pass(2);
  disturb(oven);
  await home.pass(10);
  broker.mode = 'working';
  await home.pass(15);
  // Pressed in both cases. After the restart the oven has no cook left, so this must not add a
  // second alert. In the other case it's the actual reason for the alert.
  oven.handle({ press: 'cancel' });
  await home.pass(15);
  expect([oven.cook, alerts()]).toEqual([undefined, expectedAlerts]);
});

test('an oven that got another cook isn’t reported as without power, and can bake again later', async () => {
  const { home, follow, alerts } = await openBook('chocolate-chip-cookies', 'ovens');
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await follow(5);
  await home.pass(60);
  // Not awaited until the other cook has started, so the app sleeps through both the cancelling
  // and the replacement.
  const wakingUp = home.sleep(30);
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
  await wakingUp;
  await home.pass(15);
  // The foreign cook keeps running under its own id. The alert names a replacement, although the
  // recipe's cook disappeared just as it would in a power cut.
  expect([oven.cook?.id, alerts()]).toEqual(['theirs', ['step_replaced']]);
  // The oven must be free before the recipe can bake again.
  oven.handle({ press: 'cancel' });
  await home.pass(5);
  expect(await follow()).toMatch(/^x+$/);
});

test('a cooker that another recipe takes over is no longer controlled by the first one', async () => {
  const { home, reader, appliance, follow } = await openBook('mushroom-risotto', 'cookers');
  await follow(1);
  const stew = createRecipeFollower(home, 'beef-stew', appliance);
  await stew.open();
  await stew.act();
  // Opening the first recipe again must not win the cooker back. Its page shows that it's no
  // longer linked, while the stew can go on.
  await reader.open();
  expect(reader.refreshPage().variant).toBe('notLinked');
  expect(stew.refreshPage().variant).toBe('next');
});

test('ending a recipe doesn’t stop another cook on its cooker', async () => {
  const { home, follow, alerts } = await openBook('beef-stew', 'cookers');
  await follow(1);
  const [cooker] = home.cookers;
  cooker?.cancel();
  // The recipe's cook is replaced by one with session_id 7, without the app being involved.
  cooker?.takeCook({ category: 2, session_id: 7, cooking_method: 3, cooking_time: 3600 });
  cooker?.pressStart();
  await home.pass(5);
  home.dispatch(actions.deleteGuidedSession({ recipeId: 'beef-stew' }));
  await home.pass(10);
  // The cook with id 7 must still be running. If ending the recipe cancelled whatever is on the
  // cooker, the state would no longer be 'cooking'.
  expect([cooker?.isLinked, cooker?.cook.session_id, cooker?.state, alerts()]).toEqual([
    false,
    7,
    'cooking',
    [],
  ]);
});
