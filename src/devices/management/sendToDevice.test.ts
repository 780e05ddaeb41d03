import { expect, test } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { smartDeviceActionCreators as actions, type SendToDeviceRequest } from '@/state/smartDevice/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { openAppAtHome } from '@/testing/appAtHome';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import { COOKER } from '../../../simulator/services/appliances';
import { deviceRootSaga } from './deviceRootSaga';

const recipe = { recipe_id: 'r1', name: 'Chili', cover_photo: 'chili.jpg' };

async function openApp() {
  const app = await openAppAtHome({ owned: [COOKER], families: [deviceRootSaga] });
  const cooker = app.cloud.kitchen.find(COOKER) as Cooker;
  const order = (command: SendToDeviceRequest['command'], rest: Partial<SendToDeviceRequest> = {}) =>
    actions.sendToDevice({ device: { ...app.record(COOKER), sessionId: 77 }, command, ...rest });
  const outcomes = () =>
    app.actions
      .filter(({ type }) => /SEND_TO_DEVICE_(SUCCESS|FAILED)$/.test(type))
      .map(({ payload }) => (payload === true ? 'done' : (payload as Error).message));
  async function run(...orders: ReturnType<typeof order>[]) {
    const before = outcomes().length;
    for (const one of orders) app.dispatch(one);
    await app.until(() => outcomes().length === before + orders.length);
    return outcomes().slice(before);
  }
  return { ...app, cooker, order, run };
}

test('a recipe drives the cooker, one request after another', async () => {
  const { cooker, order, run, record, user, until } = await openApp();
  const state = () => record(COOKER)?.state?.operating_state;
  const properties = {
    cooking_method: COOKING_METHOD.PRESSURE,
    cooking_time: 5,
    pres_level: '1',
    step: 'stew',
  };

  expect(await run(order('cancel'), order('pause'), order('start'))).toEqual([
    'done',
    'Device not running',
    'Missing critical parameters',
  ]);
  expect(await run(order('link'), order('start', { properties, recipe }))).toEqual(['done', 'done']);
  // No shorter than the method allows.
  expect(cooker.cook).toMatchObject({
    id: 'GC_r1',
    session_id: 77,
    category: 3,
    cooking_time: 60,
    pres_level: 1,
  });
  const notification = JSON.parse(String(cooker.cook.notification));
  expect(notification).toMatchObject({ user_id: user.user_id, title: 'Chili' });
  expect(JSON.parse(notification.data)).toEqual({ photo: 'chili.jpg', step: 1, recipe_id: 'r1' });

  cooker.pressStart();
  await until(() => state() === OPERATING_STATE.PREHEATING || state() === OPERATING_STATE.BUILD_PRESSURE);
  // The last one was made before the cooker had stopped, and knows it when its turn comes.
  expect(await run(order('start', { properties, recipe }), order('pause'), order('cancel'))).toEqual([
    'Device already running',
    'done',
    'done',
  ]);
  await until(() => state() === OPERATING_STATE.STANDBY);
});

type Happen = (cooker: Cooker) => void;
const refuse: Happen = (cooker) => {
  cooker.nextCommand = 'refused';
};
const press: Happen = (cooker) => cooker.pressStart();

test.each<[string, SendToDeviceRequest['command'], Happen | undefined, meanwhile: Happen, outcome: string]>([
  ['that waits for its key refuses', 'cancel', undefined, refuse, 'Send to device failed'],
  ['that cooks refuses', 'cancel', press, refuse, 'Send to device failed'],
  ['that cooks refuses', 'pause', press, refuse, 'Send to device failed'],
  ['is told a second time', 'cancel', press, (cooker) => cooker.cancel(), 'done'],
  ['is told a second time', 'pause', press, (cooker) => cooker.stop(), 'done'],
])('a pot %s to %s', async (_, command, begin, meanwhile, outcome) => {
  const { cooker, order, run, record, until } = await openApp();
  const properties = { cooking_method: COOKING_METHOD.PRESSURE, cooking_time: 600 };
  await run(order('start', { properties, recipe }));
  begin?.(cooker);
  const isKnown = () => record(COOKER)?.state?.operating_state === cooker.reportState().operating_state;
  await until(isKnown);
  const outcomes = run(order(command));
  meanwhile(cooker);
  expect(await outcomes).toEqual([outcome]);
});

test.each([
  ['is refused', 'under pressure', COOKING_METHOD.PRESSURE, undefined, undefined],
  ['is refused', 'under pressure, for null', COOKING_METHOD.PRESSURE, null, undefined],
  ['ends when the recipe says so', 'searing', COOKING_METHOD.SEAR_SAUTE, undefined, 3600],
])('a recipe’s step without a time %s: %s', async (_, __, cooking_method, cooking_time, seconds) => {
  const { cooker, order, run } = await openApp();
  const properties = { cooking_method, ...(cooking_time !== undefined && { cooking_time }) };
  const [outcome] = await run(order('start', { properties, recipe }));
  expect([outcome, cooker.cook.cooking_time || undefined]).toEqual([
    seconds ? 'done' : 'Request canceled',
    seconds,
  ]);
});

test('without the cloud nothing is sent', async () => {
  const { run, order, dispatch } = await openApp();
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  expect(await run(order('cancel'))).toEqual(['wifi clientStatus is not in connected state']);
});
