/*
 * Sends recipe requests through the device sagas to a simulated cooker and compares both the
 * reported outcomes and what the cooker received. Each test opens its own app, builds requests
 * with `order` and passes them to `run`, which returns one outcome per request. The cases cover
 * the order of requests, refused and repeated commands, steps without a cooking time and a lost
 * cloud connection.
 */
import { expect, test } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { smartDeviceActionCreators as actions, type SendToDeviceRequest } from '@/state/smartDevice/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import { COOKER } from '../../../simulator/services/appliances';
import { deviceRootSaga } from './deviceRootSaga';

const recipe = { recipe_id: 'r1', name: 'Chili', cover_photo: 'chili.jpg' };

async function openApp() {
  const app = await startAppWithAppliances({ owned: [COOKER], families: [deviceRootSaga] });
  const cooker = app.cloud.kitchen.find(COOKER) as Cooker;
  // The device record is copied into the action when `order` is called, so a request that waits
  // behind others carries an old state.
  const order = (command: SendToDeviceRequest['command'], rest: Partial<SendToDeviceRequest> = {}) =>
    actions.sendToDevice({ device: { ...app.record(COOKER), sessionId: 77 }, command, ...rest });
  const outcomes = () =>
    app.actions
      .filter(({ type }) => /SEND_TO_DEVICE_(SUCCESS|FAILED)$/.test(type))
      .map(({ payload }) => (payload === true ? 'done' : (payload as Error).message));
  // Dispatches all requests at once, then waits for as many new outcomes. Earlier outcomes are
  // skipped by count, because the action log keeps growing.
  async function run(...orders: ReturnType<typeof order>[]) {
    const before = outcomes().length;
    for (const one of orders) app.dispatch(one);
    await app.until(() => outcomes().length === before + orders.length);
    return outcomes().slice(before);
  }
  return { ...app, cooker, order, run };
}

test('a cooker carries out the requests of a recipe one after another', async () => {
  const { cooker, order, run, record, user, until } = await openApp();
  const state = () => record(COOKER)?.state?.operating_state;
  const properties = {
    cooking_method: COOKING_METHOD.PRESSURE,
    cooking_time: 5,
    pres_level: '1',
    step: 'stew',
  };

  // No cook exists yet. Cancelling therefore succeeds without a command, whereas pausing needs a
  // running cook and starting needs properties and a recipe.
  expect(await run(order('cancel'), order('pause'), order('start'))).toEqual([
    'done',
    'Device not running',
    'Missing critical parameters',
  ]);
  // Numeric strings are converted, so `pres_level` "1" arrives as 1. The step "stew" isn't a
  // number and is left out of the settings.
  expect(await run(order('link'), order('start', { properties, recipe }))).toEqual(['done', 'done']);
  // The recipe's step is shorter than the minimum of the cooking method, so that minimum is used.
  expect(cooker.cook).toMatchObject({
    id: 'GC_r1',
    session_id: 77,
    category: 3,
    cooking_time: 60,
    pres_level: 1,
  });
  // The notification is JSON that contains another JSON string in `data`, hence the second parse.
  // Its step counts from 1: progress index 0 plus 1.
  const notification = JSON.parse(String(cooker.cook.notification));
  expect(notification).toMatchObject({ user_id: user.user_id, title: 'Chili' });
  expect(JSON.parse(notification.data)).toEqual({ photo: 'chili.jpg', step: 1, recipe_id: 'r1' });

  cooker.pressStart();
  await until(() => state() === OPERATING_STATE.PREHEATING || state() === OPERATING_STATE.BUILD_PRESSURE);
  // The last request was created before the cooker stopped, but uses the cooker's current state.
  expect(await run(order('start', { properties, recipe }), order('pause'), order('cancel'))).toEqual([
    'Device already running',
    'done',
    'done',
  ]);
  await until(() => state() === OPERATING_STATE.STANDBY);
});

type CookerAction = (cooker: Cooker) => void;
const refuseNextCommand: CookerAction = (cooker) => {
  cooker.nextCommand = 'refused';
};
const pressStart: CookerAction = (cooker) => cooker.pressStart();

// A refusal only counts as a failure if the cooker still has its cook. When it was stopped
// directly in the meantime, the state read after sending already shows the wanted result, so the
// outcome is "done".
test.each<
  [string, SendToDeviceRequest['command'], CookerAction | undefined, meanwhile: CookerAction, outcome: string]
>([
  ['that waits for Start refuses', 'cancel', undefined, refuseNextCommand, 'Send to device failed'],
  ['that is cooking refuses', 'cancel', pressStart, refuseNextCommand, 'Send to device failed'],
  ['that is cooking refuses', 'pause', pressStart, refuseNextCommand, 'Send to device failed'],
  ['gets a second command', 'cancel', pressStart, (cooker) => cooker.cancel(), 'done'],
  ['gets a second command', 'pause', pressStart, (cooker) => cooker.stop(), 'done'],
])('requests of recipes: a cooker %s to %s', async (_, command, begin, meanwhile, outcome) => {
  const { cooker, order, run, record, until } = await openApp();
  const properties = { cooking_method: COOKING_METHOD.PRESSURE, cooking_time: 600 };
  await run(order('start', { properties, recipe }));
  begin?.(cooker);
  // Wait until the app has stored the cooker's state. With an outdated one, a cancel could find no
  // cook and report "done" without sending anything.
  const isKnown = () => record(COOKER)?.state?.operating_state === cooker.reportState().operating_state;
  await until(isKnown);
  // Not awaited yet, so that `meanwhile` affects the cooker while the request is pending.
  const outcomes = run(order(command));
  meanwhile(cooker);
  expect(await outcomes).toEqual([outcome]);
});

test.each([
  ['is refused', 'under pressure', COOKING_METHOD.PRESSURE, undefined, undefined],
  ['is refused', 'under pressure, for null', COOKING_METHOD.PRESSURE, null, undefined],
  ['continues until the recipe ends it', 'searing', COOKING_METHOD.SEAR_SAUTE, undefined, 3600],
])('a recipe’s step without a cooking time %s: %s', async (_, __, cooking_method, cooking_time, seconds) => {
  const { cooker, order, run } = await openApp();
  // Undefined leaves the key out, but null is passed on. `Number(null)` would be 0, yet the
  // separately computed time replaces it, so both cases count as having no time.
  const properties = { cooking_method, ...(cooking_time !== undefined && { cooking_time }) };
  const [outcome] = await run(order('start', { properties, recipe }));
  expect([outcome, cooker.cook.cooking_time || undefined]).toEqual([
    seconds ? 'done' : 'Request canceled',
    seconds,
  ]);
});

// With no cook, a cancel would normally report "done". The error thus shows that the connection is
// checked before the command is chosen.
test('without the cloud connection nothing is sent', async () => {
  const { run, order, dispatch } = await openApp();
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  expect(await run(order('cancel'))).toEqual(['wifi clientStatus is not in connected state']);
});
