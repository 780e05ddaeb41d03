import { call, put, select, takeLatest } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { workerLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { analyticsSetSharedUserAppliances } from '@/cloud/signedInUser/devices';
import { generateSharedDevice, shouldDisplayPendingSharedDevice } from '@/cloud/signedInUser/sharedDevices';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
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
import { untilAnswered } from '@/state/network/untilAnswered';
import { lastLocationSelector } from '@/state/screen/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { processDeviceRemoval } from './removal';
import { isBorrowed, isPendingInvitation, readShares } from './shares';

function* showInvitations(shares: readonly SharedDevice[]) {
  const user = yield* select(userSelector);
  const waiting = shares.filter((share) => isPendingInvitation(share, user, Date.now()));
  if (waiting.length === 0 || isCurrentRouteIntroScreen()) return;
  const ids = waiting.flatMap(({ shared_device_id }) => shared_device_id || []);
  if (yield* shouldDisplayPendingSharedDevice(ids)) yield* call(navigate, SCREENS.APPLIANCE_SHARE_INVITATION);
}

/** A share that lacks one of these is left out; the others still count. */
type UsableShare = SharedDevice & { device: object; permission: string };
const isUsable = (share: SharedDevice): share is UsableShare =>
  Boolean(share.device_id && share.device && share.permission);

function* keepSharedAppliance({ device_id, device, permission, shared_device_id, owner }: UsableShare) {
  const deviceCategories = yield* select(deviceProfileCategoriesSelector);
  // Without it an appliance that is known would be out of reach, and the service may only have failed to read it.
  const knownOwner = yield* select(ownerCognitoIdSelector, { deviceId: device_id });
  const record = {
    ...generateSharedDevice({ device, deviceCategories, role: permission }),
    device_id,
    shared_device_id,
    owner_cognito_id: owner?.cognito_id ?? knownOwner ?? '',
  };
  yield* put(actions.updateDevice({ deviceId: device_id, device: record, force: true }));
}

type Wishes = Omit<NonNullable<ReturnType<typeof actions.syncSharedDevices>['payload']>, 'shouldNavigate'>;

/** What a request asks of the link to the cloud. It outlives a sync that is overtaken or fails. */
interface Debt extends Wishes {
  userId?: string;
}

function* askForShares() {
  // One that comes while the service answers is not in its list yet.
  const knownIds = Object.keys(yield* select(uniqueDevicesSelector));
  return { knownIds, ...(yield* call(readShares)) };
}

/** A person who was asked at the sign-in which appliance to add, as the phone knew of none, has one after all. */
function* endFirstSteps() {
  const before = yield* select(lastLocationSelector);
  const isFirstStep = INTRO_SCREENS.some((screen) => screen === before);
  if (isFirstStep && isRouteCurrent({ name: SCREENS.SELECT_DEVICE })) {
    yield* call(resetRoot, { index: 0, routes: [{ name: SCREENS.MAIN }] });
  }
}

const tellFailure = (error: unknown) => workerLog.error('saga syncSharedDevices error', error);

function* bringInLine(debt: Debt, shouldNavigate: boolean | undefined) {
  const answer = yield* untilAnswered(askForShares, {
    isWanted: () => isStillSignedIn(debt.userId),
    onFailure: tellFailure,
  });
  if (!answer || !(yield* isStillSignedIn(debt.userId))) return;
  const { knownIds, shares, isComplete } = answer;
  if (shouldNavigate) yield* showInvitations(shares);

  const accepted = shares.filter((share) => isBorrowed(share, { user_id: debt.userId }));
  yield* call(analyticsSetSharedUserAppliances, accepted);
  for (const share of accepted.filter(isUsable)) {
    yield* keepSharedAppliance(share);
    debt.isDeviceListUpdated ||= !knownIds.includes(share.device_id);
  }
  if (knownIds.length === 0 && accepted.some(isUsable)) yield* endFirstSteps();
  if (!isComplete) return;
  for (const deviceId of knownIds) {
    const role = yield* select(deviceRoleSelector, { deviceId });
    if (!sharedDeviceRoles.includes(role) || accepted.some(({ device_id }) => device_id === deviceId))
      continue;
    debt.isDeviceListUpdated = true;
    yield* processDeviceRemoval({ deviceId });
  }
}

function* connect({ shouldUpdateEndpoint }: Debt) {
  yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0, isPresenceAwaited: true }));
  yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true, shouldUpdateEndpoint }));
}

/** Keeps the appliances that others share with the user as the sharing service has them. The latest request wins. */
export function* sharedSyncSaga() {
  let debt: Debt = {};

  yield* takeLatest(actions.syncSharedDevices, function* ({ payload = {} }) {
    const { user_id: userId } = yield* select(userSelector);
    if (!userId) return;
    if (debt.userId !== userId) debt = { userId };
    debt.forceRefreshToken ||= payload.forceRefreshToken;
    debt.shouldReconnectIot ||= payload.shouldReconnectIot;
    debt.shouldUpdateEndpoint ||= payload.shouldUpdateEndpoint;
    debt.isDeviceListUpdated ||= payload.isDeviceListUpdated;
    if (debt.forceRefreshToken) {
      // The user's own appliances need the new identity, however long the sharing service takes.
      yield* connect(debt);
      debt = { userId, shouldReconnectIot: true };
    }
    try {
      yield* bringInLine(debt, payload.shouldNavigate);
    } catch (error) {
      tellFailure(error);
      return;
    }
    const due = debt;
    debt = {};
    if (!due.shouldReconnectIot || !due.isDeviceListUpdated) return;
    if (yield* isStillSignedIn(userId)) yield* connect(due);
  });
}
