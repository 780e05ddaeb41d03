/*
 * Connects a signed-in app to a simulated cloud and returns it with helpers for dispatching and
 * waiting. The order matters: the cloud exists first, the appliances get their owner, the store
 * starts with matching device records, and only then does the app connect. `of` and `run` read the
 * store's growing list of actions, so they see what was dispatched in the meantime.
 */
import type { Saga } from 'redux-saga';
import { onTestFinished, vi } from 'vitest';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { iotSession } from '@/devices/iot/session';
import { wifiRootSaga } from '@/devices/iot/wifiRootSaga';
import { authService } from '@/platform/identity';
import { splash } from '@/platform/splash';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { COOKER, HUB, OVEN } from '../../simulator/services/appliances';
import { startSignedInCloud } from './signedInCloud';
import { startTestStore } from './testStore';

/**
 * Category and model number, the two keys that `recordOf` needs to find an appliance in the
 * catalogue.
 */
const models = {
  [COOKER]: ['2', 'TP21-6-WIFI'],
  [HUB]: ['3', 'TV12-4D-HUB'],
  [OVEN]: ['4', 'TV11'],
} as const;
export type OwnedAppliance = keyof typeof models;

function recordOf(device_id: OwnedAppliance): DeviceRecord {
  const [category, model_number] = models[device_id];
  const device = { model_number, manifest_version: '1.2.0' };
  // The catalogue entry is spread first, so the id and `device` replace fields of the same name.
  // An unknown category adds nothing.
  return { ...CATEGORIES[category]?.types[model_number], device_id, device };
}

/** Starts Ann's app, connected through the cloud to the appliances in her kitchen. */
export async function startAppWithAppliances({
  owned,
  families,
}: {
  owned: OwnedAppliance[];
  families: Saga[];
}) {
  splash.hide();
  const { cloud, user, issueToken, createSession, ...rest } = await startSignedInCloud();
  vi.spyOn(authService, 'refreshToken').mockImplementation(async () => ({ token: issueToken() }));
  for (const id of owned) cloud.kitchen.assignOwner(id, user.user_id);
  const app = startTestStore({
    families: [wifiRootSaga, ...families],
    state: {
      Auth: { user: createSession() },
      UserClient: { clientId: 'phone' },
      Device: {
        deviceCategories: CATEGORIES,
        uniqueDevices: Object.fromEntries(owned.map((id) => [id, recordOf(id)])),
      },
    },
  });
  const until = (isReached: () => unknown) => vi.waitUntil(isReached);
  const of = (type: string) => app.actions.filter((action) => action.type === type);
  app.dispatch(wifiActionCreators.connectClient({ isFirstLaunch: true }));
  await until(() => of('WIFI_CHECK_ALL_DEVICES_STATUS_SUCCESS').length);
  // Wait until the app has sent its notification key to new hubs. The next command is then the test's own.
  const hubs = owned.filter((id) => id === HUB).map((id) => cloud.kitchen.find(id));
  // Without a hub the list is empty and this passes at once.
  await until(() => hubs.every(({ owner }) => owner.notification_key));
  onTestFinished(() => iotSession.signOut());
  return {
    ...app,
    ...rest,
    cloud,
    user,
    issueToken,
    of,
    until,
    record: (id: string) => app.getState().Device.uniqueDevices[id],
    /** Dispatches a request to an appliance and waits for the outcome. */
    async run(request: { type: string; payload: { deviceId: string } }, name = request.type) {
      // Earlier outcomes of the same type must not count. With 12 actions so far, the search
      // starts at index 12, the request itself.
      const before = app.actions.length;
      app.dispatch(request);
      // Pass `name` when the outcome's type doesn't begin with the request's type.
      const ends = [`${name}_SUCCESS`, `${name}_FAILED`];
      return vi.waitUntil(
        () =>
          app.actions.slice(before).find(({ type }) => ends.includes(type)) as {
            type: string;
            payload?: unknown;
          },
      );
    },
  };
}
