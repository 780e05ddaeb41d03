import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookerState } from '@/state/device/types';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators } from '@/state/process/actions';
import { ClientStatus } from '@/state/wifi/types';
import { pressTwice } from '@/testing/doublePresses';
import { holdTimers } from '@/testing/holdTimers';
import { awaitStillPage } from '@/testing/stillPage';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { DrawerTypeEnum } from './drawerTypes';
import { pendingCooks } from './pendingCooks';
import { openSetCookDrawer } from './testing';

const saute: CookerState = { cooking_method: 1, cooking_time: 600, temp_level: 1 };

function openQuickSet(cook = saute, view: DrawerTypeEnum = DrawerTypeEnum.ManualSmartCooker) {
  const app = startTestStore({
    state: {
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: {
        uniqueDevices: {
          pot: {
            device_id: 'pot',
            is_wifi_required: true,
            is_wifi_connected: 1,
            device: { model_number: 'TP21-6-WIFI', device_name: 'Big Pot' },
            state: { operating_state: State.STANDBY, ...cook },
          },
        },
      },
    },
  });
  const leave = openSetCookDrawer(app, view);
  const report = (operating_state: number) =>
    app.dispatch(
      deviceActionCreators.updateDevice({ deviceId: 'pot', device: { state: { operating_state } } }),
    );
  return { ...app, leave, report, starts: () => app.actions.filter(deviceActionCreators.startCook.match) };
}
const button = (name: string) => page.getByRole('button', { name, exact: true });
const request = page.getByText('press start/stop on cooker');

test('a manual cook is sent once, and the drawer closes when the cooker runs', async () => {
  const { report, starts } = openQuickSet();
  // A new cooker doesn't report any preheating settings. Turning preheating on also sets its time.
  await page.getByRole('radiogroup', { name: 'preheat' }).getByRole('radio', { name: 'On' }).click();
  await button('Start').click();
  await expect.element(button('Start')).toBeDisabled();
  const [start, ...others] = starts();
  expect(others).toEqual([]);
  const { data, requestId } = start?.payload ?? {};
  const ids = { session_id: expect.any(Number), id: expect.any(String), command: requestId };
  expect(data).toEqual({
    ...ids,
    category: 2,
    name: 'Sear Saute',
    icon: 'ico_SearSaute_01.png',
    cooking_method: 1,
    cooking_time: 600,
    keep_warm: 0,
    temp_level: 1,
    preheat_enabled: 1,
    preheat_time: 180,
    notification: expect.stringContaining('"title":"Big Pot"'),
  });

  report(State.PENDING_COOKING);
  await expect.element(request).toBeVisible();
  report(State.PREHEATING);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test("the drawer closes if the phone receives a report only after the cook's end", async () => {
  const { report, starts, actions } = openQuickSet();
  await button('Start').click();
  await vi.waitFor(() => expect(starts()).toHaveLength(1));
  report(State.PENDING_COOKING);
  await expect.element(request).toBeVisible();
  report(State.DONE);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(actions.filter(historyActionCreators.postHistory.match)).toHaveLength(1);
});

test.each<[string, CookerState, CookerState]>([
  ['a new cooker', {}, { cooking_method: 0, cooking_time: 600 }],
  ['ferment', { cooking_method: 16, cooking_time: 0 }, { cooking_time: 28_800, target_temp: 108 }],
])('%s starts with a default cooking time, never with none', async (_, cook, sent) => {
  const { starts } = openQuickSet(cook);
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: '', promise: Promise.resolve({}) });
  onTestFinished(() => show.mockRestore());
  const time = page.getByRole('button', { name: /^progress/ });
  await expect.element(time).not.toHaveTextContent('00:00:00');
  await time.click();
  expect(show.mock.lastCall).toMatchObject(['TimePickerModal', { initialTime: sent.cooking_time }]);
  await button('Start').click();
  expect(starts()[0]?.payload.data).toMatchObject(sent);
});

test('a double press turns only one page and presses nothing on it', async () => {
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: '', promise: Promise.resolve({}) });
  onTestFinished(() => show.mockRestore());
  const { starts } = openQuickSet(saute, DrawerTypeEnum.SetCook);
  await pressTwice(page.getByRole('button', { name: /^Quick Set/ }));
  await expect.element(button('Start')).toBeEnabled();
  await pressTwice(button('Back'));
  await expect.element(page.getByRole('button', { name: /^Quick Set/ })).toBeVisible();
  await awaitStillPage();
  await expect.element(page.getByRole('button', { name: /^Quick Set/ })).toBeVisible();
  expect([starts(), show.mock.calls]).toEqual([[], []]);
});

test('a user who closes the drawer after the start is still asked to press Start on the cooker', async () => {
  const { report } = openQuickSet();
  await button('Start').click();
  await button('Close').click();
  await expect.element(button('Start')).not.toBeInTheDocument();
  report(State.PENDING_COOKING);
  await expect.element(request).toBeVisible();
});

test('a user who leaves the screen is still asked to press Start, and the cook enters the history once', async () => {
  const { actions, leave, report } = openQuickSet();
  await button('Start').click();
  leave();
  await expect.element(button('Start')).not.toBeInTheDocument();
  report(State.PENDING_COOKING);
  await expect.element(request).toBeVisible();
  report(State.PREHEATING);
  await expect.element(request).not.toBeInTheDocument();
  expect(actions.filter(historyActionCreators.postHistory.match)).toHaveLength(1);
  expect(pendingCooks.get()).toEqual([]);
});

test("the phone's next user isn't asked to press Start, and doesn't get the cook in their history", async () => {
  const { actions, dispatch, leave } = openQuickSet();
  const signIn = (user_id: string) => dispatch(authActionCreators.setUser({ user_id }));
  signIn('sam');
  await button('Start').click();
  leave();
  await expect.poll(pendingCooks.get).toHaveLength(1);
  dispatch(authActionCreators.signOutUserSuccess());
  await expect.poll(pendingCooks.get).toEqual([]);
  signIn('nora');
  const device = { state: { operating_state: State.PREHEATING } };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device, force: true }));
  await awaitStillPage();
  expect(actions.filter(historyActionCreators.postHistory.match)).toEqual([]);
});

test.each([
  [
    'has started in the meantime',
    processActionCreators.startProcessSuccess({ sessionId: 'stew', processObj: { deviceId: 'pot' } }),
  ],
  [
    'another phone has sent and that waits for the Start button',
    deviceActionCreators.updateDevice({
      deviceId: 'pot',
      device: { state: { ...saute, operating_state: State.PENDING_COOKING, session_id: 12 } },
    }),
  ],
])('a cook that %s must be ended first', async (_, action) => {
  const { dispatch, starts } = openQuickSet();
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: '', promise: Promise.resolve({}) });
  onTestFinished(() => show.mockRestore());
  dispatch(action);
  await button('Start').click();
  expect([starts(), show.mock.calls]).toEqual([[], [['EndCookModal', { deviceId: 'pot' }]]]);
});

test('the next cook can be sent while the last one is still ending', async () => {
  const { dispatch, starts } = openQuickSet();
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'stew', processObj: { deviceId: 'pot' } }));
  dispatch(processActionCreators.setCooksEnding({ sessionIds: ['stew'], isEnding: true }));
  await button('Start').click();
  expect(starts()).toHaveLength(1);
});

test('the app tries to reach an offline cooker before it opens the screens for connecting it', async () => {
  const { actions, dispatch, starts } = openQuickSet();
  const bring = (is_wifi_connected: number) =>
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device: { is_wifi_connected } }));
  bring(0);
  await button('Reconnect to Start').click();
  await expect.element(button('Connect')).toBeVisible();
  bring(1);
  await expect.element(button('Connect')).not.toBeInTheDocument();
  bring(0);
  await button('Reconnect to Start').click();
  const releaseTimers = holdTimers(7000);
  await button('Connect').click();
  await expect.element(button('Connect')).toHaveAttribute('aria-busy', 'true');
  releaseTimers();
  const getConnections = () =>
    actions.filter(deviceActionCreators.connect.match).map(({ payload }) => payload);
  await expect
    .poll(getConnections)
    .toEqual([{ deviceId: 'pot', modelNumber: 'TP21-6-WIFI', isReconnect: true }]);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(starts()).toEqual([]);
});
