/*
 * Checks which report intervals are requested from a hub as screens gain and lose the focus.
 * `open` starts a cook and lets the hub report its interval, `openScreen` mounts the hook as one
 * screen, and `getIntervals` lists the requests in the order they were dispatched. Requests don't
 * change the hub's reported interval by themselves: a test has to call `report` for that.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { ACTIVE_DT_INTERVAL as FAST, INACTIVE_DT_INTERVAL as SLOW } from '@/base/catalogue/probeReadings';
import { startSteak } from '@/cooking/thermometer/testing';
import { deviceActionCreators } from '@/state/device/actions';
import { ClientStatus } from '@/state/wifi/types';
import { renderHook } from '@/testing/renderHook';
import { useActiveCookDtInterval } from './useActiveCookDtInterval';

/**
 * Each `open` gets a hub id of its own, so that nothing remembered about a hub can reach the next
 * test.
 */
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
      // `kitchen.hub` comes last, so that a case can switch off the Wi-Fi connection that is on by
      // default.
      const device = { is_wifi_connected: true, developer: { dt_update_interval }, ...kitchen.hub };
      app.dispatch(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
      // Lets a frame pass within `act`, so that work put off until then is done before the test
      // goes on.
      await new Promise(requestAnimationFrame);
    });
  await report(interval);
  const openScreen = (hasSession = true) => {
    const screen = renderHook(app, () => useActiveCookDtInterval({ deviceId, hasSession }));
    return {
      focus: () => act(() => screen.current.handleFocusDtInterval()),
      blur: () => act(() => screen.current.handleUnFocusDtInterval()),
      // Renders the same mounted screen again without a session, as when the cook ends in view.
      endCook: () => screen.redraw(() => useActiveCookDtInterval({ deviceId, hasSession: false })),
    };
  };
  const getIntervals = () =>
    app.actions
      .filter(deviceActionCreators.updateSystem.match)
      .map(({ payload }) => payload.payload.dt_update_interval);
  return { report, openScreen, getIntervals };
}

test('a hub reports quickly while a cook is on screen, and slows down after the last screen', async () => {
  const { report, openScreen, getIntervals } = await open();
  const home = openScreen();
  const page = openScreen();
  home.focus();
  await report(FAST);
  // The new screen may gain the focus before or after the old one loses it.
  page.focus();
  home.blur();
  // The page is in view when the home screen loses the focus, so there is no slow request in
  // between.
  expect(getIntervals()).toEqual([FAST]);
  page.blur();
  home.focus();
  // The hub's last report still says fast here. Fast is requested again all the same, because slow
  // was requested after that report.
  expect(getIntervals()).toEqual([FAST, SLOW, FAST]);
});

test('the hub also slows down if the cook ended while it was on screen', async () => {
  const { report, openScreen, getIntervals } = await open();
  const page = openScreen();
  page.focus();
  await report(FAST);
  page.endCook();
  page.blur();
  // The end of the cook already slows the hub down, and leaving the screen afterwards must not
  // send a second request.
  expect(getIntervals()).toEqual([FAST, SLOW]);
});

// The flag at the end of a row is `hasSession`. It is false only in the first row, so in the
// others the hub's or the phone's state must be what prevents the request.
test.each<[string, Parameters<typeof open>[0], boolean]>([
  ['without a cook', {}, false],
  ['that already reports often enough', { interval: FAST }, true],
  ['that hasn’t reported its interval', { interval: 0 }, true],
  [
    'that is connected only over Bluetooth',
    { hub: { is_wifi_connected: false, is_bt_connected: true } },
    true,
  ],
  ['while the phone is connecting to the cloud', { clientStatus: ClientStatus.CONNECTING }, true],
])('no interval is requested from a hub %s', async (_, kitchen, hasSession) => {
  const { openScreen, getIntervals } = await open(kitchen);
  openScreen(hasSession).focus();
  expect(getIntervals()).toEqual([]);
});
