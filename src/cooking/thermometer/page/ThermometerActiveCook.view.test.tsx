import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { cookAt, describeSteak, ids } from '@/cooking/thermometer/testing';
import { deviceActionCreators } from '@/state/device/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import { CookFate } from '@/state/process/fate';
import type { CookProcess } from '@/state/process/types';
import { skipNextTimer } from '@/testing/holdTimers';
import { renderApp } from '@/testing/renderApp';
import { comeToRest } from '@/testing/rest';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';

// Loaded before the tests' patience counts.
await import('./ThermometerActiveCook');

const { deviceId, probeAddress, sessionId } = ids;
const running = {
  ...cookAt('remove', true, { remaining: 900 }),
  internal_temp: 120,
  remaining_cooking_time: 900,
  name: 'Ribeye',
};
const probe = {
  name: 'Probe 1',
  internal_temp: 120,
  ambient_temp: 410,
  tip1_temp: 120,
  tip2_temp: 131,
  tip3_temp: 150,
  tip4_temp: 190,
};

interface Other {
  address: string;
  number: number;
  process?: CookProcess;
}

async function open(
  kitchen: Parameters<typeof describeSteak>[0],
  { params = { deviceId, probeAddress } as object, others = [] as Other[] } = {},
) {
  const state = describeSteak({ probe, ...kitchen });
  for (const { address, number, process } of others) {
    Object.assign(state.Device.accessories.probes, { [address]: { address, number, is_active: 1 } });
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
    state,
  });
  const report = (process: CookProcess) =>
    app.dispatch(processActionCreators.updateUniqueProcess({ sessionId, process }));
  return { ...app, report, detail: () => app.getState().Process.sessionDetails[sessionId] };
}

const see = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();

test('a page says how warm it is, what comes next and when', async () => {
  await open({ process: running });
  await see('120.0');
  await see('Remove From Heat at 135');
  await see('Est. time 15 min');
  await see('Ribeye');
});

test.each([
  ['its words', {}],
  ['the graph', { isGraphOpen: true }],
  ['the picture of its sensors', { isMultiSelectionOpen: true }],
])(
  'with %s open, a cook says what the food needs, and never the running temperature',
  async (_, recorded) => {
    const { report } = await open({ process: running, recorded });
    await see('Ribeye');
    const spoken = () => page.getByRole('status').element().textContent;
    expect(spoken()).toBe('');
    report(cookAt('rest', false, { triggered: 'remove' }));
    await expect.poll(spoken).toBe('Remove From Heat');
  },
);

test('a hub that is lost takes its readings and times along', async () => {
  const { dispatch } = await open({ process: running });
  await see('410');
  const lost = { is_wifi_connected: 0, is_bt_connected: 0 };
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: lost }));
  await expect.element(page.getByText('410')).not.toBeInTheDocument();
  await see(/hub disconnected/i);
  expect(page.getByText(/^(120\.0|410|15 min)$/).elements()).toHaveLength(0);
});

test('the whole way of a cook opens under its name', async () => {
  await open({ process: running });
  await page.getByRole('button', { name: /^Cooking Overview/ }).click();
  await expect.element(page.getByRole('dialog', { name: 'Cooking Overview' })).toBeVisible();
});

test('the end of a cook is kept with what the summary needs, also when the hub has forgotten the cook', async () => {
  const { report, dispatch, detail } = await open({ process: { ...running, target_temp: 145 } });
  await see('120.0');
  report(cookAt('closing', true, { remaining: 300, triggered: 'rest' }));
  await see('Cook Complete!');
  await expect.poll(detail).toMatchObject({
    showCookSummary: true,
    subDeviceId: probeAddress,
    sessionName: 'Ribeye',
    targetTemp: 145,
  });
  await expect.poll(() => detail()?.hasShownConfetti).toBe(true);
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await see('Cook Complete!');
  await see('Ribeye');
});

test('a cook that somebody else has ended says so', async () => {
  const { dispatch } = await open({ process: running });
  await see('120.0');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await see('Cook Session Ended');
  await see('Ribeye');
  await expect.element(page.getByRole('button', { name: /^Target Temp/, disabled: true })).toBeVisible();
});

test('the question whether to end a cook goes with the cook, and never ends the next one', async () => {
  const { dispatch } = await open({ process: running });
  const question = page.getByRole('dialog', { name: 'End Cook?' });
  await page.getByRole('button', { name: 'End Cook' }).click();
  await expect.element(question).toBeVisible();
  // As somebody does it on another phone.
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  const next = { ...running, sessionId: 'next', deviceId, probe_address: probeAddress, name: 'Chicken' };
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'next', processObj: next }));
  await see('Chicken');
  await expect.element(question).not.toBeInTheDocument();
});

test('above the graph of an ended cook stands no target that nobody has set', async () => {
  const { dispatch } = await open({
    process: { ...running, target_temp: 145 },
    recorded: { isGraphOpen: true },
  });
  const target = page.getByText('Target', { exact: true }).last();
  const getTarget = () => target.element().nextElementSibling?.textContent;
  await expect.poll(getTarget).toBe('145');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await expect.poll(getTarget).toBe('---');
});

test('nobody is asked whether to end a cook on an appliance that is no longer shared with them', async () => {
  const { dispatch, getScreen } = await open({ process: running });
  await page.getByRole('button', { name: 'End Cook' }).click();
  await expect.element(page.getByRole('dialog', { name: 'End Cook?' })).toBeVisible();
  dispatch(deviceActionCreators.deleteDevice(deviceId));
  await expect.poll(getScreen).toBe('Main');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a cook whose end the phone slept through is complete, and nobody has broken it off', async () => {
  const resting = { ...running, ...cookAt('rest', true, { remaining: 600 }) };
  const { dispatch, detail } = await open({ process: { ...resting, timestamp: Date.now() - 900_000 } });
  await see('Resting');
  dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
  await see('Cook Complete!');
  await expect.poll(detail).toMatchObject({ showCookSummary: true, sessionName: 'Ribeye' });
});

test('the other cooks of the hub are in the order of their probes, and a press shows one', async () => {
  const others = [
    { address: 'C', number: 3 },
    { address: 'B', number: 2, process: cookAt('rest', true, { remaining: 600 }) },
    { address: 'X', number: 4, process: { deviceId: 'another hub' } },
  ];
  await open({ process: running }, { others });
  await page.getByRole('button', { name: 'View 2 Other Active Cooks' }).click();
  const cards = page.getByRole('button', { name: /^Ribeye, / });
  await expect.element(cards.nth(1)).toBeVisible();
  const names = () => cards.elements().map((card) => card.getAttribute('aria-label'));
  await expect.poll(names).toEqual(['Ribeye, Resting', 'Ribeye, 120.0']);
  await cards.nth(0).click();
  await see('Resting');
  await expect.poll(names).toEqual(['Ribeye, 120.0', 'Ribeye, 120.0']);
});

test.each([
  ['running', { process: running }],
  ['finished', { detail: { showCookSummary: true, subDeviceId: probeAddress, sessionName: 'Ribeye' } }],
])('a link finds the probe of a %s session', async (_, kitchen) => {
  const { getScreen } = await open(kitchen, { params: { deviceId, sessionId } });
  await see('Ribeye');
  await expect.poll(getScreen).toBe('ThermometerActiveCook');
});

test('a link waits for the hub to tell its cooks', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const { dispatch, getScreen } = await open({}, { params: { deviceId, sessionId: 'late' } });
    await expect.element(page.getByRole('progressbar')).toBeVisible();
    const processObj = { ...running, sessionId: 'late', deviceId, probe_address: probeAddress };
    dispatch(processActionCreators.startProcessSuccess({ sessionId: 'late', processObj }));
    await see('120.0');
    vi.advanceTimersByTime(20_000);
    expect(getScreen()).toBe('ThermometerActiveCook');
  } finally {
    vi.useRealTimers();
  }
});

const ways = {
  card: { deviceId, probeAddress },
  link: { deviceId, sessionId },
} as const;
const ends = [
  [{ fate: CookFate.Ended }, 'Cook Session Ended'],
  [{ fate: CookFate.Lost }, 'Cook Interrupted'],
  [{ fate: CookFate.Unknown }, 'Check on Your Food'],
  [{ showCookSummary: true }, 'Cook Complete!'],
] as const;

test.each(
  Object.entries(ways).flatMap(([way, params]) =>
    ends.map(([end, title]) => [way, title, params, end] as const),
  ),
)('a page that a %s opens after the cook says "%s"', async (_, title, params, end) => {
  await open({ detail: { subDeviceId: probeAddress, sessionName: 'Ribeye', ...end } }, { params });
  await see(title);
  await see('Ribeye');
});

test.each([
  ['link', 3000, ways.link],
  ['notification', 3000, { ...ids, sessionId: 'another' }],
  ['card', 10_000, ways.card],
])(
  'a page that a %s opens for a cook that nobody knows any more can be left',
  async (_, patience, params) => {
    skipNextTimer(patience);
    const { getScreen } = await open({}, { params });
    await expect.element(page.getByRole('heading', { name: 'Cook Session Ended' })).toBeVisible();
    await page.getByRole('button', { name: 'Got It' }).click();
    await expect.poll(getScreen).toBe('Main');
  },
);

test('a link leads back where nobody can say what became of the cook', async () => {
  skipNextTimer(10_000);
  const { getScreen } = await open(
    { isOnline: false, hub: { is_wifi_connected: false } },
    { params: ways.link },
  );
  await expect.poll(getScreen).toBe('Main');
});

const call = (notification_id: string, notification_category: number, gte: number) => ({
  notification_id,
  notification_category,
  condition: { internal_temp: { gte } },
});
/** How a recipe's cook stands as its hub calls somebody. */
const called = (id: string, rest: CookProcess): CookProcess => ({
  ...running,
  type: COOKING_CATEGORY.GUIDED_COOKING,
  internal_temp: 131,
  ambient_temp: 410,
  triggered_notification: { notification_id: id, is_reminder: 0 },
  ...rest,
});
const off = call('off', Category.REMOVE_FROM_HEAT, 130);
const steak = called('turn', {
  cooking_state_notifications: [call('turn', Category.FLIP_FOOD, 98), off],
  state_notification: { notification_id: 'off', is_running: 1, remaining_time: 260 },
});
const chicken = called('off', {
  cooking_state_notifications: [off],
  state_notification: { notification_id: 'off', is_running: 0, remaining_time: 0 },
});

test.each([
  ['Flip Food', steak],
  ['Remove From Heat', chicken],
])('a partner who presses a recipe’s call reads "%s" there, too', async (title, process) => {
  // A card in the tabs has heard of it first.
  const prevTriggeredNotificationId = process.triggered_notification?.notification_id;
  const heard = { ...process, prevTriggeredNotificationId, triggeredAt: Date.now() - 5000 };
  await open({ process: heard }, { params: ways.link });
  await expect.element(page.getByRole('status').getByText(title)).toBeVisible();
});

const goToRecipe = page.getByRole('button', { name: 'Go to Recipe' });

test.each(Object.entries(ways))(
  'a person who follows the recipe here is led to it by a %s, and needs no page of its cook afterwards',
  async (_, params) => {
    const { actions, dispatch, getScreen } = await open(
      { process: { ...chicken, recipeId: 'roast', recipeName: 'Roast Chicken' } },
      { params },
    );
    await goToRecipe.click();
    expect(actions).toContainEqual(
      guidedCookingActions.pushRecipe({ recipeId: 'roast', showSnackBar: false }),
    );
    dispatch(processActionCreators.removeProcessSuccess({ sessionId }));
    await expect.poll(getScreen).toBe('Main');
  },
);

test('the call of a recipe document leads to that', async () => {
  const record = { engine: 'v2', guidedId: sessionId, recipeKey: 'barbecue_chicken_from_the_grill' };
  const { getScreen } = await open({ process: { ...chicken, ...record } }, { params: ways.link });
  await goToRecipe.click();
  await expect.poll(getScreen).toBe('GuidedCookingV2');
});

const states = {
  start: { process: { ...running, ...cookAt('remove', false) } },
  running: { process: running },
  removal: { process: { ...running, ...cookAt('rest', false, { triggered: 'remove' }) } },
  overheat: { process: running, probe: { ...probe, is_overheat: true } },
  sensors: { process: running, recorded: { isMultiSelectionOpen: true } },
  'lost hub': { process: running, hub: { is_wifi_connected: false } },
} as const;

test.each(Object.entries(states))('doubled texts fit a small phone: %s', async (_, kitchen) => {
  await page.viewport(360, 640);
  setTextSize(2);
  await open(kitchen);
  await see('Cooking Overview');
  await comeToRest();
  enlargeTexts(2);
  expect(findCutTexts()).toEqual([]);
});
