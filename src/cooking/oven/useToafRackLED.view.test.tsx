import { act } from 'react';
import { expect, test } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import { useToafRackLED } from './useToafRackLED';

const open: DeviceRecord = { oven_io: { door_status: 'open' } };
const closed: DeviceRecord = { oven_io: { door_status: 'closed' } };

test('the rack that is used blinks whenever the door is open and the oven hears the app', async () => {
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
  const ask =
    (...racks: string[]) =>
    () =>
      useToafRackLED('oven', racks);
  const { redraw } = drawHook({ store }, ask('middle'));
  const report = (device: DeviceRecord) =>
    act(async () => {
      dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device }));
      await nextFrame();
    });
  /** The lights of each command since the last call, from the top to the bottom. */
  const takeLights = () =>
    actions.splice(0).flatMap((action) => {
      if (!deviceActionCreators.setDeviceOvenIO.match(action)) return [];
      const { racks } = action.payload.data as { racks: Record<string, { led: string }> };
      return [[racks.top?.led, racks.middle?.led, racks.bottom?.led].join(' ')];
    });

  expect(takeLights()).toEqual(['off blink off']);
  redraw(ask('middle'));
  await report(closed);
  redraw(ask('top', 'bottom'));
  expect(takeLights()).toEqual([]);
  await report(open);
  redraw(ask());
  redraw(ask('noRack'));
  expect(takeLights()).toEqual(['blink off blink', 'off off off']);

  await report({ is_wifi_connected: false });
  redraw(ask('top'));
  expect(takeLights()).toEqual([]);
  await report({ is_wifi_connected: true });
  expect(takeLights()).toEqual(['blink off off']);
  act(() => void dispatch(wifiActionCreators.setWifiState({ clientStatus: 'disconnected' })));
  expect(takeLights()).toEqual([]);
});
