import { call, put, select, takeLatest } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { analyticsSetSharedUserAppliances } from '@/cloud/signedInUser/devices';
import { generateSharedDevice, shouldDisplayPendingSharedDevice } from '@/cloud/signedInUser/sharedDevices';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
import { renewCredentials } from '@/devices/iot/reuseCredentials';
import {
  isCurrentRouteIntroScreen,
  isRouteCurrent,
  navigate,
  resetRoot,
} from '@/navigation/navigationService';
import { INTRO_SCREENS, SCREENS } from '@/navigation/screens';
import { userSelector } from '@/state/auth/selectors';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceProfileCategoriesSelector } from '@/state/device/baseSelectors';
import { deviceRoleSelector, ownerCognitoIdSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { lastLocationSelector } from '@/state/screen/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { processDeviceRemoval } from './removal';
import { fetchShares, isPendingInvitation, isSharedWithUser } from './shares';

function* showInvitations(shares: readonly SharedDevice[]) {
  const user = yield* select(userSelector);
  const waiting = shares.filter((share) => isPendingInvitation(share, user, Date.now()));
  if (waiting.length === 0 || isCurrentRouteIntroScreen()) return;
  const ids = waiting.flatMap(({ shared_device_id }) => shared_device_id || []);
  if (yield* shouldDisplayPendingSharedDevice(ids)) yield* call(navigate, SCREENS.APPLIANCE_SHARE_INVITATION);
}

/** A share with all the fields that the app needs. The app ignores shares without them. */
type UsableShare = SharedDevice & { device: object; permission: string };
const isUsable = (share: SharedDevice): share is UsableShare =>
  Boolean(share.device_id && share.device && share.permission);

function* storeSharedAppliance({ device_id, device, permission, shared_device_id, owner }: UsableShare) {
  const deviceCategories = yield* select(deviceProfileCategoriesSelector);
  // Keep the known owner if the service sends none. The app can't reach the appliance without the owner's id.
  const knownOwner = yield* select(ownerCognitoIdSelector, { deviceId: device_id });
  const record = {
    ...generateSharedDevice({ device, deviceCategories, role: permission }),
    device_id,
    shared_device_id,
    owner_cognito_id: owner?.cognito_id ?? knownOwner ?? '',
  };
  yield* put(actions.updateDevice({ deviceId: device_id, device: record, force: true }));
}

type SyncOptions = Omit<
  NonNullable<ReturnType<typeof actions.syncSharedDevices>['payload']>,
  'shouldNavigate'
>;

/** What a sync still has to do for the connection to the cloud. This stays pending if the sync is replaced or fails. */
interface PendingWork extends SyncOptions {
  userId?: string;
}

function* requestShares() {
  // Read the known appliances before the request. An appliance that is added during the request isn't in the response
  // yet, and must not count as removed.
  const knownIds = Object.keys(yield* select(uniqueDevicesSelector));
  return { knownIds, ...(yield* call(fetchShares)) };
}

/** Opens the main page for a user who was asked to add an appliance after the sign-in, but already has a shared one. */
function* endFirstSteps() {
  const before = yield* select(lastLocationSelector);
  const isFirstStep = INTRO_SCREENS.some((screen) => screen === before);
  if (isFirstStep && isRouteCurrent({ name: SCREENS.SELECT_DEVICE })) {
    yield* call(resetRoot, { index: 0, routes: [{ name: SCREENS.MAIN }] });
  }
}

const logSyncFailure = (error: unknown) => workerLog.error('saga syncSharedDevices error', error);

function* syncSharedAppliances(pendingWork: PendingWork, shouldNavigate: boolean | undefined) {
  const answer = yield* retryUntilSuccess(requestShares, {
    isStillNeeded: () => isStillSignedIn(pendingWork.userId),
    onFailure: logSyncFailure,
  });
  if (!answer || !(yield* isStillSignedIn(pendingWork.userId))) return;
  const { knownIds, shares, isComplete } = answer;
  if (shouldNavigate) yield* showInvitations(shares);

  const accepted = shares.filter((share) => isSharedWithUser(share, { user_id: pendingWork.userId }));
  yield* call(analyticsSetSharedUserAppliances, accepted);
  for (const share of accepted.filter(isUsable)) {
    yield* storeSharedAppliance(share);
    pendingWork.isDeviceListUpdated ||= !knownIds.includes(share.device_id);
  }
  if (knownIds.length === 0 && accepted.some(isUsable)) yield* endFirstSteps();
  if (!isComplete) return;
  for (const deviceId of knownIds) {
    const role = yield* select(deviceRoleSelector, { deviceId });
    if (!sharedDeviceRoles.includes(role) || accepted.some(({ device_id }) => device_id === deviceId))
      continue;
    pendingWork.isDeviceListUpdated = true;
    yield* processDeviceRemoval({ deviceId });
  }
}

function* connect({ shouldUpdateEndpoint }: PendingWork) {
  // The current credentials may not allow access to appliances that were shared after they were issued.
  renewCredentials();
  yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0, isPresenceAwaited: true }));
  yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true, shouldUpdateEndpoint }));
}

/** Keeps the list of appliances that are shared with the user up to date. A new request replaces the running one. */
export function* sharedDevicesSyncSaga() {
  let pendingWork: PendingWork = {};

  yield* takeLatest(actions.syncSharedDevices, function* ({ payload = {} }) {
    const { user_id: userId } = yield* select(userSelector);
    if (!userId) return;
    if (pendingWork.userId !== userId) pendingWork = { userId };
    pendingWork.forceRefreshToken ||= payload.forceRefreshToken;
    pendingWork.shouldReconnectIot ||= payload.shouldReconnectIot;
    pendingWork.shouldUpdateEndpoint ||= payload.shouldUpdateEndpoint;
    pendingWork.isDeviceListUpdated ||= payload.isDeviceListUpdated;
    if (pendingWork.forceRefreshToken) {
      // Connect to the cloud with the new identity now, before the shares are requested. The user's own appliances
      // shouldn't have to wait for the sharing service.
      yield* connect(pendingWork);
      pendingWork = { userId, shouldReconnectIot: true };
    }
    try {
      yield* syncSharedAppliances(pendingWork, payload.shouldNavigate);
    } catch (error) {
      logSyncFailure(error);
      return;
    }
    const work = pendingWork;
    pendingWork = {};
    if (!work.shouldReconnectIot || !work.isDeviceListUpdated) return;
    if (yield* isStillSignedIn(userId)) yield* connect(work);
  });
}
