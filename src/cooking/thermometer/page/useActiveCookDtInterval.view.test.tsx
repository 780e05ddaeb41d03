import { act } from 'react';
import { expect, test } from 'vitest';
import { ACTIVE_DT_INTERVAL as FAST, INACTIVE_DT_INTERVAL as SLOW } from '@/base/catalogue/probeReadings';
import { startSteak } from '@/cooking/thermometer/testing';
import { deviceActionCreators } from '@/state/device/actions';
import { ClientStatus } from '@/state/wifi/types';
import { drawHook } from '@/testing/drawHook';
import { useActiveCookDtInterval } from './useActiveCookDtInterval';

let hubs = 0;

async function open({
  interval = SLOW,
  ...kitchen
}: Parameters<typeof startSteak>[0] & { interval?: number } = {}) {
  const app = startSteak(kitchen);
  hubs += 1;
  const deviceId = `hub ${hubs}`;
  const report = (dt_update_interval: number) =>
    act(async () => {
      const device = { is_wifi_connected: true, developer: { dt_update_interval }, ...kitchen.hub };
      app.dispatch(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
      await new Promise(requestAnimationFrame);
    });
  await report(interval);
  const openScreen = (hasSession = true) => {
    const screen = drawHook(app, () => useActiveCookDtInterval({ deviceId, hasSession }));
    return {
      focus: () => act(() => screen.current.handleFocusDtInterval()),
      blur: () => act(() => screen.current.handleUnFocusDtInterval()),
      endCook: () => screen.redraw(() => useActiveCookDtInterval({ deviceId, hasSession: false })),
    };
  };
  const getAsked = () =>
    app.actions
      .filter(deviceActionCreators.updateSystem.match)
      .map(({ payload }) => payload.payload.dt_update_interval);
  return { report, openScreen, getAsked };
}

test('a hub is fast while somebody looks at a cook, and slow again with the last who leaves', async () => {
  const { report, openScreen, getAsked } = await open();
  const home = openScreen();
  const page = openScreen();
  home.focus();
  await report(FAST);
  // Screens change in either order.
  page.focus();
  home.blur();
  expect(getAsked()).toEqual([FAST]);
  page.blur();
  home.focus();
  expect(getAsked()).toEqual([FAST, SLOW, FAST]);
});

test('the hub slows down when the cook has ended under the eyes of the user', async () => {
  const { report, openScreen, getAsked } = await open();
  const page = openScreen();
  page.focus();
  await report(FAST);
  page.endCook();
  page.blur();
  expect(getAsked()).toEqual([FAST, SLOW]);
});

test.each<[string, Parameters<typeof open>[0], boolean]>([
  ['without a cook', {}, false],
  ['that is fast already', { interval: FAST }, true],
  ['that has not said how fast it is', { interval: 0 }, true],
  ['on Bluetooth alone', { hub: { is_wifi_connected: false, is_bt_connected: true } }, true],
  ['that the cloud does not reach', { clientStatus: ClientStatus.CONNECTING }, true],
])('nothing is asked of a hub %s', async (_, kitchen, hasSession) => {
  const { openScreen, getAsked } = await open(kitchen);
  openScreen(hasSession).focus();
  expect(getAsked()).toEqual([]);
});
