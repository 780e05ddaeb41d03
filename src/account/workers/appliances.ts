import { call, put, select } from 'typed-redux-saga';
import { readShares } from '@/account/shares';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { DeviceApi } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { generateDevices } from '@/cloud/signedInUser/devices';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceProfileCategoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategoriesSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';

/** The user's appliances: `listed` as the devices service answers, `records` as the app keeps them. */
export function* loadUserDevices(accessToken: string | undefined) {
  const listed = yield* fetchApi({
    service: DeviceApi,
    prismaService: 'devices',
    functionName: 'getUserDevices',
    functionParams: [false],
    serviceParams: { accessToken },
  });
  // Taken for an empty list, an answer without one would cost people all their appliances.
  if (!Array.isArray(listed)) throw Errors.App.InvalidResponse;
  const records = generateDevices({
    devices: listed,
    deviceCategories: yield* select(deviceProfileCategoriesSelector),
    categories: yield* select(deviceCategoriesSelector),
  });
  return { listed, records: records ?? [] };
}

/** Forgets an appliance on this phone: its cloud topics, its record, and its Bluetooth link with the pairing. */
export function* processDeviceRemoval({ deviceId }: { deviceId: string }) {
  yield* put(wifiActionCreators.unsubscribeDevice(deviceId));
  yield* put(deviceActionCreators.deleteDevice(deviceId));
  yield* put(bluetoothActionCreators.disconnect({ deviceId, removeBond: true }));
}

async function revokeShares(deviceId: string | undefined): Promise<void> {
  const [shares, { graphqlClient }, { SharedDeviceRemoveDocument }] = await Promise.all([
    readShares(),
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/sharing'),
  ]);
  const live = shares.filter(
    (share) =>
      (!deviceId || share.device_id === deviceId) &&
      (share.status === SharedDeviceStatus.Accepted || Date.parse(share.expired_at ?? '') > Date.now()),
  );
  await Promise.all(
    live.map(({ shared_device_id }) =>
      graphqlClient.mutate({ mutation: SharedDeviceRemoveDocument, variables: { shared_device_id } }),
    ),
  );
}

/** Ends every share of one appliance, or of all; never throws. */
export function* removeAllSharedDevices(deviceId?: string) {
  try {
    yield* call(revokeShares, deviceId);
    return { error: null };
  } catch (error) {
    workerLog.error('removeAllSharedDevices saga error: ', error);
    return { error };
  }
}
