/*
 * Runs the app's connection and command sagas against a simulated hub in a simulated cloud, so
 * that commands are judged by what they change in the hub and not by the messages sent. The app
 * connects first, then sends several changes at once, and at last tries a reset that is refused
 * and one that succeeds. Nothing here fakes the clock, so each step is awaited with vi.waitFor.
 */
import { expect, test, vi } from 'vitest';
import { wifiRootSaga } from '@/devices/iot/wifiRootSaga';
import { splash } from '@/platform/splash';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import { HUB } from '../../../simulator/services/appliances';
import { deviceCommandSaga } from './deviceCommandSaga';

/**
 * Has to be hoisted, because vi.mock is moved above the imports and its factory needs this object.
 */
const identity = vi.hoisted(() => ({ refreshToken: vi.fn() }));
vi.mock('@/platform/identity', () => ({ authService: identity }));

test("a simulated hub carries out the app's commands", async () => {
  splash.hide();
  const { cloud, user, issueToken, createSession } = await startSignedInCloud();
  identity.refreshToken.mockImplementation(async () => ({ token: issueToken() }));
  const hub = cloud.kitchen.assignOwner(HUB, user.user_id) as Hub;
  const [probe] = hub.probes;
  const address = probe?.address ?? '';
  const app = startTestStore({
    families: [wifiRootSaga, deviceCommandSaga],
    state: {
      Auth: { user: createSession() },
      Device: {
        uniqueDevices: {
          [HUB]: { category_id: '3', is_wifi_connected: 1, device: { model_number: 'TV12-4D-HUB' } },
        },
      },
    },
  });
  // Finds the first action of a type since the start, so it can't tell a second outcome of the
  // same type from the first.
  const outcome = (creator: { type: string }) => app.actions.find(({ type }) => type === creator.type);
  app.dispatch(wifiActionCreators.connectClient({ isFirstLaunch: true }));
  // The commands may only follow once the connection is up and the devices have been checked.
  await vi.waitFor(() => expect(outcome(wifiActionCreators.checkAllDevicesStatusSuccess)).toBeDefined());

  app.dispatch(actions.setDeviceName({ deviceId: HUB, name: 'Grill d’été' }));
  app.dispatch(actions.updateSystem({ deviceId: HUB, payload: { volume: 20 }, command: 'audio' }));
  app.dispatch(actions.updateSystem({ deviceId: HUB, payload: { language: 'fr-CA' } }));
  app.dispatch(actions.updateProbeName({ deviceId: HUB, address, name: 'Rôti' }));
  app.dispatch(actions.getLatestSessionData({ deviceId: HUB }));
  // The five requests run side by side, so their results are awaited together and in no fixed
  // order.
  await vi.waitFor(() => {
    expect([hub.name, hub.audio.volume, hub.config.language]).toEqual(['Grill d’été', 20, 'fr-CA']);
    expect(app.getState().Device.accessories.probes[address]?.name).toBe('Rôti');
    expect(outcome(actions.getLatestSessionDataSuccess)).toMatchObject({ payload: [] });
  });
  await vi.waitFor(() => expect(cloud.getRequests(`/devices/devices/${HUB}`)).toHaveLength(1));

  // Holds for one command only: the reset after it succeeds without setting this back.
  hub.nextCommand = 'refused';
  app.dispatch(actions.factoryReset({ deviceId: HUB }));
  await vi.waitFor(() =>
    expect(outcome(actions.factoryResetFailed)).toMatchObject({ payload: { message: 'Failed execution' } }),
  );
  app.dispatch(actions.factoryReset({ deviceId: HUB }));
  await vi.waitFor(() => expect(outcome(actions.factoryResetSuccess)).toBeDefined());
  await vi.waitFor(() => expect(hub.resetCount).toBe(1));
});
