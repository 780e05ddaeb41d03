import { call, put, race, select, take } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import { analyticsSetUserAppliances } from '@/cloud/signedInUser/devices';
import { loadUserDevices } from '@/cloud/signedInUser/loadUserDevices';
import { mergeBackendDeviceWithCurrent } from '@/cloud/signedInUser/mergeBackendDevice';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
import { processDeviceRemoval } from '@/devices/management/removal';
import { authActionCreators } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceRoleSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';

const logSyncFailure = (error: unknown) => workerLog.error('syncUserDevices error:', error);

function* fetchUserDevices() {
  // Remember which appliances are known before the request. One that is added during the request is missing in the
  // response, but must not be removed.
  const knownIds = Object.keys(yield* select(uniqueDevicesSelector));
  const { token } = yield* select(userSelector);
  return { knownIds, ...(yield* loadUserDevices(token)) };
}

/** Removes the user's own appliances that are no longer on the account. Returns whether any were removed. */
export function* removeUnlistedDevices(
  knownIds: readonly string[],
  listedIds: ReadonlySet<string | undefined>,
) {
  let hasRemovedAny = false;
  for (const deviceId of knownIds) {
    const role = yield* select(deviceRoleSelector, { deviceId });
    if (listedIds.has(deviceId) || sharedDeviceRoles.includes(role)) continue;
    yield* processDeviceRemoval({ deviceId });
    hasRemovedAny = true;
  }
  return hasRemovedAny;
}

/** Updates the user's own appliances from the devices service. Shared appliances have their own sync. */
export function* syncUserDevices() {
  try {
    const user = yield* select(userSelector);
    if (checkEmptyUser(user)) return;
    const isWanted = () => isStillSignedIn(user.user_id);
    const { answer } = yield* race({
      answer: retryUntilSuccess(fetchUserDevices, { isStillNeeded: isWanted, onFailure: logSyncFailure }),
      // Stop if a newer sync starts.
      next: take(authActionCreators.syncUserDevices),
    });
    if (!answer || !(yield* isWanted())) return;
    const { knownIds, listed, records, isComplete } = answer;

    let isDeviceListUpdated = false;
    const listedIds = new Set<string>();
    for (const backendDevice of records) {
      const { device_id: deviceId } = backendDevice;
      if (!deviceId || deviceId in (yield* select(({ Device }) => Device.owedDeregistrations))) continue;
      listedIds.add(deviceId);
      const isKnown = knownIds.includes(deviceId);
      const currentDevice = (yield* select(uniqueDevicesSelector))[deviceId];
      // Skip an appliance that was removed during the request.
      if (isKnown && !currentDevice) continue;
      isDeviceListUpdated ||= !isKnown;
      const device = mergeBackendDeviceWithCurrent({ backendDevice, currentDevice });
      yield* put(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
    }
    if (isComplete && (yield* removeUnlistedDevices(knownIds, listedIds))) isDeviceListUpdated = true;
    yield* put(
      deviceActionCreators.syncSharedDevices({
        shouldReconnectIot: true,
        isDeviceListUpdated,
        shouldNavigate: true,
      }),
    );
    yield* call(analyticsSetUserAppliances, listed);
  } catch (error) {
    logSyncFailure(error);
  }
}
