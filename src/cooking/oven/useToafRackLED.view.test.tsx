/*
 * Tests which light commands the hook sends as the racks, the door and the connection change. The
 * oven's state goes through the store, and the commands are read from its recorded actions. The
 * steps build on each other, because each one keeps the door and connection state left by the
 * last.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { useToafRackLED } from './useToafRackLED';

/**
 * Reports hold only the changed fields. The last steps rely on this: the door stays open while
 * just the connection is reported.
 */
const open: DeviceRecord = { oven_io: { door_status: 'open' } };
const closed: DeviceRecord = { oven_io: { door_status: 'closed' } };

test('the light of the rack to use blinks whenever the door is open and the oven is connected', async () => {
  const { store, dispatch, actions } = startTestStore({
    state: {
      Wifi: { clientStatus: 'connected' },
      Device: {
        uniqueDevices: {
          oven: { device: { model_number: 'TV11' }, is_wifi_connected: true, is_bt_connected: true, ...open },
        },
      },
    },
  });
  const createHook =
    (...racks: string[]) =>
    () =>
      useToafRackLED('oven', racks);
  const { redraw } = renderHook({ store }, createHook('middle'));
  const report = (device: DeviceRecord) =>
    act(async () => {
      dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device }));
      await nextFrame();
    });
  /** Returns the lights set by each command since the last call, from top to bottom. */
  const takeLights = () =>
    actions.splice(0).flatMap((action) => {
      // Skips the reports that the test itself dispatches.
      if (!deviceActionCreators.setDeviceOvenIO.match(action)) return [];
      const { racks } = action.payload.data as { racks: Record<string, { led: string }> };
      return [[racks.top?.led, racks.middle?.led, racks.bottom?.led].join(' ')];
    });

  expect(takeLights()).toEqual(['off blink off']);
  // A new array with the same rack must not send the command again.
  redraw(createHook('middle'));
  await report(closed);
  // With the door closed, new racks send nothing. They take effect when the door opens.
  redraw(createHook('top', 'bottom'));
  expect(takeLights()).toEqual([]);
  await report(open);
  redraw(createHook());
  // An unknown rack is filtered out, which leaves the same empty selection as before. So three
  // steps give only two commands.
  redraw(createHook('noRack'));
  expect(takeLights()).toEqual(['blink off blink', 'off off off']);

  await report({ is_wifi_connected: false });
  redraw(createHook('top'));
  expect(takeLights()).toEqual([]);
  await report({ is_wifi_connected: true });
  // The rack chosen while the oven was offline is sent once it is connected again.
  expect(takeLights()).toEqual(['blink off off']);
  // The oven's own record still says connected here. Only the client's status changes.
  act(() => void dispatch(wifiActionCreators.setWifiState({ clientStatus: 'disconnected' })));
  expect(takeLights()).toEqual([]);
});
