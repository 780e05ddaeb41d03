/*
 * Lets a test run the command saga against a store with one connected appliance, while the test
 * itself plays the part of the connection. Commands show up as recorded wifi and bluetooth
 * actions, from which the helpers find the request id. The test then reports an outcome under that
 * id, an extra saga hands it to `commandRequestPromise`, and the stored response can be read back.
 * A command has to be sent before an outcome is reported without an explicit id.
 */
import type { Saga } from 'redux-saga';
import { take } from 'typed-redux-saga';
import { expect } from 'vitest';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import type { DeviceRecord, ProbeMap } from '@/state/device/types';
import { wifiActionCreators as wifi } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import { deviceCommandSaga } from './deviceCommandSaga';

export const hub = { device: { model_number: 'TV12-1-HUB', manifest_version: '1.1.0' } };
export const links = {
  wifi: { is_wifi_connected: 1 },
  bluetooth: { is_bt_connected: 1 },
  none: {},
};
export const cooker = {
  is_wifi_required: true,
  is_wifi_connected: 1,
  device: { model_number: 'TP21-6-WIFI' },
};
export const oven = { is_wifi_required: true, is_wifi_connected: 1, device: { model_number: 'TV11' } };

/** Starts the app with one appliance, "a". Its connections only do what the test says. */
export function startAppWithAppliance(device: DeviceRecord, probes: ProbeMap = {}, ...families: Saga[]) {
  const app = startTestStore({
    state: {
      Device: { uniqueDevices: { a: device }, accessories: { probes } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Screen: { screenLocation: 'Settings' },
    },
    families: [
      deviceCommandSaga,
      ...families,
      function* () {
        // Takes one outcome at a time. An outcome that is dispatched while `commandRequestPromise`
        // is still running isn't picked up.
        while (true) {
          const { payload } = yield* take<{
            type: string;
            payload: Parameters<typeof commandRequestPromise>[0];
          }>('outcome');
          yield* commandRequestPromise(payload);
        }
      },
    ],
  });
  // Matches by action type only and keeps the order of dispatch, which `lastId` relies on. The
  // cast is unchecked, so a test must know the payload of the types it asks for.
  const of = (...types: { type: string }[]) =>
    app.actions.filter(({ type }) => types.some((known) => known.type === type)) as unknown as {
      payload: { payload: Record<string, unknown>; [field: string]: unknown };
      meta?: object;
    }[];
  const sent = () => of(wifi.publish, bluetooth.write, bluetooth.writeCommand, bluetooth.read);
  const lastId = () => {
    const last = sent().at(-1)?.payload;
    // The id is either beside the inner payload or inside it. Without a sent command, this is
    // undefined in spite of the cast.
    return (last?.requestId ?? last?.payload.requestId) as number;
  };
  /** Records the outcome of a command, by default of the last one. */
  const settle = (outcome: { data?: unknown; error?: unknown }, requestId = lastId(), deviceId = 'a') =>
    app.dispatch({ type: 'outcome', payload: { deviceId, requestId, ...outcome } });
  const recorded = (requestId: number | string) =>
    deviceCommandResponseSelector(getStore().getState(), { requestId, deviceId: 'a' });
  return { ...app, of, sent, lastId, settle, recorded };
}

export const refusalError = { code: -5, message: 'Failed execution' };
export const timeoutError = { code: 'request-timed-out', message: 'Request timed out' };
/**
 * Accepts numbers from 100000000 to 999999999. The string '123456789' fails because of the type
 * check.
 */
export const nineDigits = expect.toSatisfy((id) => /^\d{9}$/.test(String(id)) && typeof id === 'number');
