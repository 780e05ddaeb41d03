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
import { untilAnswered } from '@/state/network/untilAnswered';

const tellFailure = (error: unknown) => workerLog.error('syncUserDevices error:', error);

function* askForDevices() {
  // One that is added while the service answers is not in its list yet.
  const knownIds = Object.keys(yield* select(uniqueDevicesSelector));
  const { token } = yield* select(userSelector);
  return { knownIds, ...(yield* loadUserDevices(token)) };
}

/** Forgets the user's own appliances that aren't on the account any more. Gives whether there were any. */
export function* removeUnlisted(knownIds: readonly string[], listedIds: ReadonlySet<string | undefined>) {
  let isAnyGone = false;
  for (const deviceId of knownIds) {
    const role = yield* select(deviceRoleSelector, { deviceId });
    if (listedIds.has(deviceId) || sharedDeviceRoles.includes(role)) continue;
    yield* processDeviceRemoval({ deviceId });
    isAnyGone = true;
  }
  return isAnyGone;
}

/** Brings the user's own appliances in line with the devices service; the shared ones follow in their own sync. */
export function* syncUserDevices() {
  try {
    const user = yield* select(userSelector);
    if (checkEmptyUser(user)) return;
    const isWanted = () => isStillSignedIn(user.user_id);
    const { answer } = yield* race({
      answer: untilAnswered(askForDevices, { isWanted, onFailure: tellFailure }),
      // It asks anew itself.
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
      // Removed while the service answered.
      if (isKnown && !currentDevice) continue;
      isDeviceListUpdated ||= !isKnown;
      const device = mergeBackendDeviceWithCurrent({ backendDevice, currentDevice });
      yield* put(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
    }
    if (isComplete && (yield* removeUnlisted(knownIds, listedIds))) isDeviceListUpdated = true;
    yield* put(
      deviceActionCreators.syncSharedDevices({
        shouldReconnectIot: true,
        isDeviceListUpdated,
        shouldNavigate: true,
      }),
    );
    yield* call(analyticsSetUserAppliances, listed);
  } catch (error) {
    tellFailure(error);
  }
}
