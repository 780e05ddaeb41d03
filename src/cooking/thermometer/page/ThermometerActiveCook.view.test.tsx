/*
 * Tests the cook's page in a real browser, inside the whole app. Each test calls `open`, which
 * builds a state, mounts the app with the cook's page on top of the main screen, and returns
 * helpers. The tests then dispatch the actions that follow when a hub reports or another phone
 * acts, and check texts, roles, focus or the resulting state. Because the main screen lies
 * underneath, a page that closes itself shows up as a change of getScreen to 'Main'.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { createCookAtRule, createSteakState, ids } from '@/cooking/thermometer/testing';
import { headings } from '@/platform/headings';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import { CookOutcome } from '@/state/process/cookOutcome';
import type { CookProcess } from '@/state/process/types';
import { ClientStatus } from '@/state/wifi/types';
import { skipNextTimer } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { awaitStillPage } from '@/testing/stillPage';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';

// Load the page here, so that loading it doesn't count towards a test's time limit.
await import('./ThermometerActiveCook');

const { deviceId, probeAddress, sessionId } = ids;
/**
 * The fields after the spread replace those of the rule. The times are in seconds: 900 appears on
 * the page as 15 min.
 */
const running = {
  ...createCookAtRule('remove', true, { remaining: 900 }),
  internal_temp: 120,
  remaining_cooking_time: 900,
  name: 'Ribeye',
};
/**
 * The ambient value of 410 occurs in no other reading, so tests use it as a sign that live
 * readings are shown.
 */
const probe = {
  name: 'Probe 1',
  internal_temp: 120,
  ambient_temp: 410,
  tip1_temp: 120,
  tip2_temp: 131,
  tip3_temp: 150,
  tip4_temp: 190,
};

/**
 * Another probe on the same hub. The fields of `process` replace those of `running`, including the
 * hub's id.
 */
interface Other {
  address: string;
  number: number;
  process?: CookProcess;
}

/**
 * Keys other than `params` and `others` are slices that replace those of the created state as a
 * whole.
 */
interface Options {
  params?: object;
  others?: Other[];
  /** State of the hints. By default all were shown before. */
  Tooltip?: object;
}

/**
 * Opens the page for the given kitchen. Without params it opens as from a card, with the probe's
 * address and no session.
 */
async function open(
  kitchen: Parameters<typeof createSteakState>[0],
  { params = { deviceId, probeAddress }, others = [], ...slices }: Options = {},
) {
  // A probe in `kitchen` replaces the default one completely, so tests that change one field
  // spread `probe` themselves.
  const state = createSteakState({ probe, ...kitchen });
  // The state is still a plain object here. It has to be complete before renderApp receives it, so
  // that the first render already knows the other cooks.
  for (const { address, number, process } of others) {
    Object.assign(state.Device.accessories.probes, { [address]: { address, number, is_active: 1 } });
    // `process` is spread last, so that a test can move a cook to another hub by giving it another
    // deviceId.
    Object.assign(state.Process.uniqueProcesses, {
      [`session-${address}`]: {
        sessionId: `session-${address}`,
        deviceId,
        probe_address: address,
        ...running,
        ...process,
      },
    });
  }
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name: 'ThermometerActiveCook', params }],
    state: { ...state, ...slices },
  });
  // Stands in for a report from the hub about the cook under test. It may contain just the fields
  // that change.
  const report = (process: CookProcess) =>
    app.dispatch(processActionCreators.updateUniqueProcess({ sessionId, process }));
  // `detail` is a function, so that expect.poll reads the current state on each try.
  return { ...app, report, detail: () => app.getState().Process.sessionDetails[sessionId] };
}

/**
 * Takes the first match, because a text such as the cook's name can be on the page more than once.
 */
const see = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();

test('the page shows the temperature, the next step and its time', async () => {
  await open({ process: running });
  await see('120.0');
  await see('Remove From Heat at 135');
  await see('Est. time 15 min');
  await see('Ribeye');
});

test.each([
  ['the default view', {}],
  ['the graph', { isGraphOpen: true }],
  ['the picture of the sensors', { isMultiSelectionOpen: true }],
])(
  'with %s open, screen readers read what the food needs, but not every temperature',
  async (_, recorded) => {
    const { report } = await open({ process: running, recorded });
    await see('Ribeye');
    // Keep the element: screen readers only announce changes inside a view that stays.
    const announcer = page.getByRole('status').element();
    // Nothing is announced for the state in which the page opened. The first text comes with the
    // first change.
    expect(announcer.textContent).toBe('');
    report(createCookAtRule('rest', false, { triggered: 'remove' }));
    await expect.poll(() => announcer.textContent).toBe('Remove From Heat');
    report(createCookAtRule('closing', true, { remaining: 300, triggered: 'rest' }));
    await see('Cook Summary');
    // If the view had been replaced, isConnected would be false and so would the whole expression,
    // which fails the comparison. One check thus covers both the text and the lasting element.
    expect(announcer.isConnected && announcer.textContent).toBe('Cook Complete!');
  },
);

test('the readings and times of a disconnected hub are hidden', async () => {
  const { dispatch } = await open({ process: running });
  await see('410');
  // Both connections have to go: a hub that is still on Bluetooth can deliver readings.
  const offline = { is_wifi_connected: 0, is_bt_connected: 0 };
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: offline }));
  await expect.element(page.getByText('410')).not.toBeInTheDocument();
  await see(/hub disconnected/i);
  // Counting elements doesn't wait, so this comes after the message about the hub is visible. The
  // anchors match a whole text, so that a longer text containing one of the numbers isn't counted.
  expect(page.getByText(/^(120\.0|410|15 min)$/).elements()).toHaveLength(0);
});

test.each([
  ['the page', ['How to Fix']],
  ['the tag above the sensors', ['Sensors', 'Cloud Connection Failed']],
])('without a connection to the cloud, %s offers to reconnect or use Bluetooth', async (_, buttons) => {
  await open({ process: running, clientStatus: ClientStatus.DISCONNECTED });
  // The buttons are pressed in turn. In the second case the first press opens the sensors, where
  // the tag with the second button is found.
  for (const name of buttons) await page.getByRole('button', { name }).click();
  const drawer = page.getByRole('dialog', { name: 'Cloud Connection Failed' });
  await expect.element(drawer.getByRole('button', { name: 'Reconnect' })).toBeVisible();
  await expect.element(drawer.getByRole('button', { name: 'Connect to Bluetooth' })).toBeVisible();
});

test('a new target is shown above and in the settings, even if a report still contains the old one', async () => {
  const { report, dispatch } = await open({ process: { ...running, target_temp: 135 } });
  await see('410');
  dispatch(processActionCreators.updatePendingCookChange({ sessionId, change: { targetTemp: 150 } }));
  // The report repeats the old target after the user has chosen 150, as happens until the hub has
  // received the change.
  report({ target_temp: 135 });
  // Two matches are expected, one among the values above and one in the settings. The degree sign
  // is optional because the two places may write it differently.
  await expect.poll(() => page.getByText(/^150°?$/).elements()).toHaveLength(2);
});

test('the hint about the graph waits until no warning is shown', async () => {
  // The empty Tooltip slice replaces the default in which the hints count as shown, so the hint is
  // due as soon as the warning allows it.
  const { dispatch } = await open(
    { process: running, probe: { ...probe, is_overheat: true } },
    { Tooltip: {} },
  );
  await see('Probe Overheating');
  // Without this wait, the hint could be missing simply because the page was still settling, and
  // the next check would prove nothing.
  await awaitStillPage();
  const hint = page.getByText(/live cooking graph/);
  await expect.element(hint).not.toBeInTheDocument();
  dispatch(deviceActionCreators.updateProbe({ probeAddress, probe: { is_overheat: false } }));
  await expect.element(hint).toBeVisible();
});

test('when the button of an alert disappears, its keyboard focus moves to the top of the page', async () => {
  const { report } = await open({ process: createCookAtRule('rest', false, { triggered: 'remove' }) });
  const heading = page.getByRole('heading', { level: 1 });
  // The heading gets the focus once, shortly after the page has opened.
  await expect.element(heading).toHaveFocus();
  const answer = page.getByRole('button', { name: 'Tap To Continue' });
  // The wait above matters: if the heading took its focus after this line, the last check would
  // pass even without the move that is tested.
  (answer.element() as HTMLElement).focus();
  report(createCookAtRule('rest', true, { remaining: 600, triggered: 'remove' }));
  await expect.element(answer).not.toBeInTheDocument();
  await expect.element(heading).toHaveFocus();
});

test('if another user answers an alert, the focus can still return to the button that had it', async () => {
  const { report } = await open({ process: createCookAtRule('rest', false, { triggered: 'remove' }) });
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveFocus();
  const overview = page.getByRole('button', { name: /^Cooking Overview/ });
  (overview.element() as HTMLElement).focus();
  // The alert's button disappears while another button has the focus, so the focus must stay where
  // it is.
  report(createCookAtRule('rest', true, { remaining: 600, triggered: 'remove' }));
  await expect.element(page.getByRole('button', { name: 'Tap To Continue' })).not.toBeInTheDocument();
  await expect.element(overview).toHaveFocus();
  // Lose the focus, as when another screen opens.
  (overview.element() as HTMLElement).blur();
  // Works only if the page still remembers the overview's button, and not the alert's button that
  // is gone.
  headings.restoreFocus();
  await expect.element(overview).toHaveFocus();
});

test('the overview with all steps opens in a dialog that has a name', async () => {
  await open({ process: running });
  await page.getByRole('button', { name: /^Cooking Overview/ }).click();
  await expect.element(page.getByRole('dialog', { name: 'Cooking Overview' })).toBeVisible();
});

test('the summary of a finished cook stays after the hub has forgotten the cook', async () => {
  const { report, dispatch, detail } = await open({ process: { ...running, target_temp: 145 } });
  await see('120.0');
  report(createCookAtRule('closing', true, { remaining: 300, triggered: 'rest' }));
  await see('Cook Complete!');
  // Polled, because the summary is written to the state after the page has rendered the finished
  // cook.
  await expect.poll(detail).toMatchObject({
    showCookSummary: true,
    subDeviceId: probeAddress,
    sessionName: 'Ribeye',
    targetTemp: 145,
  });
  await expect.poll(() => detail()?.hasShownConfetti).toBe(true);
  // The process is gone after this, so the name below can come just from the saved detail.
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await see('Cook Complete!');
  await see('Ribeye');
});

test('the page says so if another user has ended the cook', async () => {
  const { dispatch } = await open({ process: running });
  await see('120.0');
  // The cook was still on the heat and has no summary, so its removal counts as an end by someone
  // else, not as a completed cook.
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await see('Cook Session Ended');
  await see('Ribeye');
  // The settings stay visible, but the target can't be changed for a cook that the hub no longer
  // has.
  await expect.element(page.getByRole('button', { name: /^Target Temp/, disabled: true })).toBeVisible();
});

test('the question about ending a cook closes with the cook, and never ends the next one', async () => {
  const { dispatch } = await open({ process: running });
  const question = page.getByRole('dialog', { name: 'End Cook?' });
  await page.getByRole('button', { name: 'End Cook' }).click();
  await expect.element(question).toBeVisible();
  // Another phone ends this cook and starts the next one.
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  // The next cook uses the same probe, so the page stays open and switches to it. A question left
  // open would then refer to the wrong cook.
  const next = { ...running, sessionId: 'next', deviceId, probe_address: probeAddress, name: 'Chicken' };
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'next', processObj: next }));
  await see('Chicken');
  await expect.element(question).not.toBeInTheDocument();
});

test('the graph of a cook that was ended elsewhere shows no target', async () => {
  const { dispatch } = await open({
    process: { ...running, target_temp: 145 },
    recorded: { isGraphOpen: true },
  });
  const target = page.getByText('Target', { exact: true }).last();
  // Looks up the value next to the label on each call, so that polling also works after the graph
  // has rendered again.
  const getTarget = () => target.element().nextElementSibling?.textContent;
  await expect.poll(getTarget).toBe('145');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await expect.poll(getTarget).toBe('---');
});

test('the line of the graph ends with the current temperature, or the last sample of a disconnected hub', async () => {
  const { dispatch } = await open({ process: running, recorded: { isGraphOpen: true } });
  // The last sample, 115, differs from the probe's current 120, so the end of the line reveals
  // which of the two was used.
  const graphData = { total_elapsed_time: [0, 5], internal_temp: [110, 115], ambient_temp: [400, 405] };
  dispatch(processActionCreators.getGraphDataSuccess({ sessionId, graphData }));
  // One match is the page's large temperature, the other the end of the line.
  await expect.poll(() => page.getByText('120.0').elements()).toHaveLength(2);
  const offline = { is_wifi_connected: 0, is_bt_connected: 0 };
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: offline }));
  await see(/hub disconnected/i);
  await page.getByRole('button', { name: 'Graph' }).click();
  await see('115.0');
  expect(page.getByText('120.0').elements()).toHaveLength(0);
});

test('the question about ending a cook closes if the appliance is no longer shared', async () => {
  const { dispatch, getScreen } = await open({ process: running });
  await page.getByRole('button', { name: 'End Cook' }).click();
  await expect.element(page.getByRole('dialog', { name: 'End Cook?' })).toBeVisible();
  // Closes the page underneath the dialog. The dialog must go with it, or it would cover the main
  // screen.
  dispatch(deviceActionCreators.deleteDevice(deviceId));
  await expect.poll(getScreen).toBe('Main');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a cook that finished while the phone was asleep is complete, not interrupted', async () => {
  const resting = { ...running, ...createCookAtRule('rest', true, { remaining: 600 }) };
  // The last report is 900 seconds old and had 600 seconds of rest left, so the rest ended 300
  // seconds ago. That is how the page can tell a finished cook from an interrupted one when the
  // process disappears.
  const { dispatch, detail } = await open({ process: { ...resting, timestamp: Date.now() - 900_000 } });
  await see('Resting');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await see('Cook Complete!');
  await expect.poll(detail).toMatchObject({ showCookSummary: true, sessionName: 'Ribeye' });
});

test('the hub’s other cooks are sorted by probe number, and a press opens one', async () => {
  // Probe 3 comes before probe 2, so that the test notices missing sorting. The cook of probe 4
  // belongs to another hub, which is why the button below counts 2 cooks, not 3.
  const others = [
    { address: 'C', number: 3 },
    { address: 'B', number: 2, process: createCookAtRule('rest', true, { remaining: 600 }) },
    { address: 'X', number: 4, process: { deviceId: 'another hub' } },
  ];
  await open({ process: running }, { others });
  await page.getByRole('button', { name: 'View 2 Other Active Cooks' }).click();
  const cards = page.getByRole('button', { name: /^Ribeye, / });
  await expect.element(cards.nth(1)).toBeVisible();
  const names = () => cards.elements().map((card) => card.getAttribute('aria-label'));
  // Probe 2 is resting and comes first; probe 3 shows its temperature.
  await expect.poll(names).toEqual(['Ribeye, Resting', 'Ribeye, 120.0']);
  await cards.nth(0).click();
  await see('Resting');
  // Now probe 2 is the open page, so the list holds probes 1 and 3, both at 120.0.
  await expect.poll(names).toEqual(['Ribeye, 120.0', 'Ribeye, 120.0']);
});

test.each([
  ['running', { process: running }],
  ['finished', { detail: { showCookSummary: true, subDeviceId: probeAddress, sessionName: 'Ribeye' } }],
])('a link to a %s session opens its probe’s page', async (_, kitchen) => {
  // The params contain no probe address. It has to come from the running process in one case and
  // from the saved detail in the other.
  const { getScreen } = await open(kitchen, { params: { deviceId, sessionId } });
  await see('Ribeye');
  await expect.poll(getScreen).toBe('ThermometerActiveCook');
});

test('a link waits until the hub has reported its cooks', async () => {
  // Just the timeouts are faked, so that the clock and the animation frames go on and the page can
  // still render.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const { dispatch, getScreen } = await open({}, { params: { deviceId, sessionId: 'late' } });
    await expect.element(page.getByRole('progressbar')).toBeVisible();
    const processObj = { ...running, sessionId: 'late', deviceId, probe_address: probeAddress };
    dispatch(processActionCreators.startProcessSuccess({ sessionId: 'late', processObj }));
    await see('120.0');
    // Longer than the waits of 3 and 10 seconds used in the tests below. The page would have given
    // up by now if the arrival of the cook hadn't ended its wait.
    vi.advanceTimersByTime(20_000);
    expect(getScreen()).toBe('ThermometerActiveCook');
  } finally {
    // In `finally`, because fake timers left behind by a failed test would stall the tests after
    // it.
    vi.useRealTimers();
  }
});

/**
 * A card knows the probe but not the session, a link knows the session but not the probe. The page
 * has to find the missing half itself.
 */
const entryParams = {
  card: { deviceId, probeAddress },
  link: { deviceId, sessionId },
} as const;
/**
 * What the saved detail says about the end, and the title that follows from it. No process exists
 * in these cases.
 */
const ends = [
  [{ fate: CookOutcome.Ended }, 'Cook Session Ended'],
  [{ fate: CookOutcome.Lost }, 'Cook Interrupted'],
  [{ fate: CookOutcome.Unknown }, 'Check on Your Food'],
  [{ showCookSummary: true }, 'Cook Complete!'],
] as const;

// Combines 2 ways to open the page with 4 endings, which makes 8 tests. The way and the title come
// first because the test's name takes its values in that order.
test.each(
  Object.entries(entryParams).flatMap(([way, params]) =>
    ends.map(([end, title]) => [way, title, params, end] as const),
  ),
)('a page that a %s opens after the cook shows "%s"', async (_, title, params, end) => {
  await open({ detail: { subDeviceId: probeAddress, sessionName: 'Ribeye', ...end } }, { params });
  await see(title);
  await see('Ribeye');
});

// The time after which the page gives up depends on how it was opened. The notification has a
// valid probe, but a session that nobody knows.
test.each([
  ['link', 3000, entryParams.link],
  ['notification', 3000, { ...ids, sessionId: 'another' }],
  ['card', 10_000, entryParams.card],
])('a page that a %s opens for an unknown cook can be closed', async (_, patience, params) => {
  // Comes before `open`, so that it is in place when the page starts to wait.
  skipNextTimer(patience);
  const { getScreen } = await open({}, { params });
  await expect.element(page.getByRole('heading', { name: 'Cook Session Ended' })).toBeVisible();
  await page.getByRole('button', { name: 'Got It' }).click();
  await expect.poll(getScreen).toBe('Main');
});

// Offline, the app can't know whether the cook is over, so the page closes instead of claiming
// that it has ended. The wait is also longer than for a link while online: 10 seconds instead of
// 3.
test('a link to an unknown cook returns to the main screen if the phone is offline', async () => {
  skipNextTimer(10_000);
  const { getScreen } = await open(
    { isOnline: false, hub: { is_wifi_connected: false } },
    { params: entryParams.link },
  );
  await expect.poll(getScreen).toBe('Main');
});

/**
 * `gte` is the internal temperature from which the alert's condition is met.
 */
const createAlert = (notification_id: string, notification_category: number, gte: number) => ({
  notification_id,
  notification_category,
  condition: { internal_temp: { gte } },
});
/** Returns a recipe's cook for which the hub has just raised an alert. */
const createAlertedCook = (id: string, rest: CookProcess): CookProcess => ({
  ...running,
  type: COOKING_CATEGORY.GUIDED_COOKING,
  internal_temp: 131,
  ambient_temp: 410,
  triggered_notification: { notification_id: id, is_reminder: 0 },
  ...rest,
});
/**
 * Its limit of 130 is below the 131 degrees of the cooks that use it, so its condition is met.
 */
const removalAlert = createAlert('off', Category.REMOVE_FROM_HEAT, 130);
/**
 * The alert just raised is 'turn', while the state already counts down to 'off' with 260 seconds
 * left. The page must name the raised alert, Flip Food, and not the coming one.
 */
const steak = createAlertedCook('turn', {
  cooking_state_notifications: [createAlert('turn', Category.FLIP_FOOD, 98), removalAlert],
  state_notification: { notification_id: 'off', is_running: 1, remaining_time: 260 },
});
/**
 * Here the raised alert and the state's alert are the same, and its countdown has ended.
 */
const chicken = createAlertedCook('off', {
  cooking_state_notifications: [removalAlert],
  state_notification: { notification_id: 'off', is_running: 0, remaining_time: 0 },
});

test.each([
  ['Flip Food', steak],
  ['Remove From Heat', chicken],
])('another user who opens a recipe’s alert also sees "%s"', async (title, process) => {
  // A card on one of the app's tabs has already handled the alert.
  const prevTriggeredNotificationId = process.triggered_notification?.notification_id;
  // Equal ids mark the alert as handled, which happened 5 seconds ago. A page opened afterwards
  // still has to show it.
  const handledProcess = { ...process, prevTriggeredNotificationId, triggeredAt: Date.now() - 5000 };
  await open({ process: handledProcess }, { params: entryParams.link });
  await expect.element(page.getByText(title, { exact: true }).first()).toBeVisible();
});

/**
 * A locator searches when it is used, so it can be created once, before a page exists.
 */
const goToRecipe = page.getByRole('button', { name: 'Go to Recipe' });

test.each(Object.entries(entryParams))(
  'if the user follows the recipe on this phone, a %s opens a page that links to the recipe, and that page closes after the cook',
  async (_, params) => {
    const { actions, dispatch, getScreen } = await open(
      { process: { ...chicken, recipeId: 'roast', recipeName: 'Roast Chicken' } },
      { params },
    );
    await goToRecipe.click();
    // The link is checked by its action, since a recipe with a recipeId is opened through the
    // state.
    expect(actions).toContainEqual(
      guidedCookingActions.pushRecipe({ recipeId: 'roast', showSnackBar: false }),
    );
    // Unlike a probe's own page, this one shows no message or summary after the cook but closes.
    dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
    await expect.poll(getScreen).toBe('Main');
  },
);

test('an alert of a recipe document’s cook leads to the document', async () => {
  // The record refers to the cook by its session id, and has a recipeKey instead of a recipeId.
  // Hence the document's own screen is expected.
  const record = { engine: 'v2', guidedId: sessionId, recipeKey: 'barbecue_chicken_from_the_grill' };
  const { getScreen } = await open({ process: { ...chicken, ...record } }, { params: entryParams.link });
  await goToRecipe.click();
  await expect.poll(getScreen).toBe('GuidedCookingV2');
});

/**
 * States with different texts and buttons, since each could overflow in its own way. The keys
 * become part of the tests' names.
 */
const states = {
  start: { process: { ...running, ...createCookAtRule('remove', false) } },
  running: { process: running },
  removal: { process: { ...running, ...createCookAtRule('rest', false, { triggered: 'remove' }) } },
  overheat: { process: running, probe: { ...probe, is_overheat: true } },
  sensors: { process: running, recorded: { isMultiSelectionOpen: true } },
  'lost hub': { process: running, hub: { is_wifi_connected: false } },
} as const;

test.each(Object.entries(states))('texts of double size fit a small phone: %s', async (_, kitchen) => {
  // Size and text scale are set before the app renders, so that the first layout already uses
  // them.
  await page.viewport(360, 640);
  setTextSize(2);
  await open(kitchen);
  await see('Cooking Overview');
  // Texts are measured at the end, so the page must have stopped moving.
  await awaitStillPage();
  enlargeTexts(2);
  // Comparing with an empty list makes a failure print the texts that were cut.
  expect(findCutTexts()).toEqual([]);
});
