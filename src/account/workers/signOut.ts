import type { UnknownAction } from '@reduxjs/toolkit';
import { all, call, delay, put, race, select, spawn, take } from 'typed-redux-saga';
import { resetQueries } from '@/account/resetQueries';
import { type Destination, publicScreens, SIGN_IN } from '@/account/routing/destination';
import { open } from '@/account/routing/useNavigateTo';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { untrackUser } from '@/cloud/signedInUser/tracking';
import { cancelAllReminders } from '@/devices/alerts/notices/cookNotices';
import { clearNotices, showSignedOutNotice } from '@/devices/alerts/notices/signOutNotice';
import { iotSession } from '@/devices/iot/session';
import { unsubscribeToAllDevices } from '@/devices/iot/subscriptions';
import { getCurrentRoute } from '@/navigation/navigationService';
import { removeUtmTags } from '@/platform/analytics';
import { credentialStore } from '@/platform/credentials';
import { authService } from '@/platform/identity';
import { deleteFCMToken, queueFCMTokenDeletion } from '@/platform/push/getFCMToken';
import { saveStateNow } from '@/state/access/saveStateNow';
import { authActionCreators } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceNameSelector, modelNumberSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { getCookOwner } from '@/state/process/cookOwner';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { userClientActionCreators } from '@/state/userClient/actions';
import { pickRecipeCooks } from '@/state/waiting/picks';
import { showManualStopWarning } from '@/ui/design/toast/showCommandFailure';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { attempt } from './attempt';
import { signOutTracker } from './operationTrackers';
import { endLiveActivities, queueLockScreenStop } from './userClient';

const END_COOKS_LIMIT_MS = 10_000;
const DISCONNECT_LIMIT_MS = 2000;
const NETWORK_LIMIT_MS = 5000;

function* isCooking() {
  return Object.keys(yield* select(uniqueProcessesSelector)).length > 0;
}

/** Ends all running cooks, or only the recipes. Returns a `timeout` if an appliance doesn't answer in time. */
export function* endCooks(filter?: { isOnlyForRecipes: boolean }) {
  if (!(yield* isCooking())) return { failed: undefined, timeout: undefined };
  yield* put(processActionCreators.clearAllProcesses(filter));
  return yield* race({
    success: take(processActionCreators.clearAllProcessesSuccess),
    failed: take(processActionCreators.clearAllProcessesFailed),
    timeout: delay(END_COOKS_LIMIT_MS),
  });
}

function getHeatingApplianceNames(state: RootState): string[] {
  const recipes = Object.values(pickRecipeCooks(uniqueProcessesSelector(state)));
  const heats = (deviceId: string) =>
    !thermometerTypes.includes(modelNumberSelector(state, { deviceId })) &&
    recipes.some(({ guidedId }) => getCookOwner(state, { deviceId, guidedId }) === 'recipe');
  return Object.keys(uniqueDevicesSelector(state))
    .filter(heats)
    .map((deviceId) => deviceNameSelector(state, { deviceId }));
}

/** Ends the recipes. Cooks without a recipe continue. Asks the user to stop appliances that are still heating. */
function* endRecipes() {
  yield* endCooks({ isOnlyForRecipes: true });
  const names = yield* select(getHeatingApplianceNames);
  if (names.length > 0) showManualStopWarning(names.join(', '));
}

// Dispatches an action and logs its failure, so that the next steps run in any case. Otherwise the user's appliances or
// session could stay on the phone.
const attemptPut = (action: UnknownAction) =>
  attempt(action.type, function* () {
    yield* put(action);
  });

function* disconnectAppliances() {
  yield* attemptPut(bluetoothActionCreators.stopScan());
  yield* attemptPut(bluetoothActionCreators.stopReconnect());
  yield* attempt('unsubscribeToAllDevices', unsubscribeToAllDevices);
  yield* attempt('removeUtmTags', removeUtmTags);
  const appliances = Object.values(yield* select(uniqueDevicesSelector));
  yield* attemptPut(bluetoothActionCreators.disconnectAll({ shouldBtReconnectFromDisconnect: false }));
  if (!appliances.some(({ is_bt_connected }) => is_bt_connected)) return;
  yield* race({
    success: take(bluetoothActionCreators.disconnectAllSuccess),
    failed: take(bluetoothActionCreators.disconnectAllFailed),
    timeout: delay(DISCONNECT_LIMIT_MS),
  });
}

function* signOutOf(name: string, signOut: () => Promise<void>) {
  yield* attempt(name, function* () {
    const { timeout } = yield* race({ done: call(signOut), timeout: delay(NETWORK_LIMIT_MS) });
    if (timeout) workerLog.warn(`${name}: no answer yet`);
  });
}

function navigateAfterSignOut(destination: Destination): void {
  // Don't leave a screen for signed-out users: the user may be reading there why they were signed out, or may already
  // be signing in again.
  if (publicScreens.includes(getCurrentRoute()?.name ?? '')) return;
  dialogs.hideAll();
  open(destination);
}

/** The action that removes the user from the store, and the screen to open afterwards. */
interface LocalSignOutOptions {
  action: ReturnType<
    typeof authActionCreators.signOutUserSuccess | typeof authActionCreators.deleteUserSuccess
  >;
  destination: Destination;
}

/** Disconnects the appliances and removes the user from the phone. Sends nothing to the services. Never throws. */
export function* signOutLocally({ action, destination }: LocalSignOutOptions) {
  const isSignedIn = yield* call(isAuthenticated);
  yield* disconnectAppliances();
  const userId = yield* select(userIdSelector);
  yield* attemptPut(guidedCookingV2Actions.assignCustomRecipes(userId));
  yield* attemptPut(action);
  queueFCMTokenDeletion();
  // Save the state now. Otherwise a user who closes the app at this moment would still be signed in at the next start.
  yield* attempt('saveStateNow', saveStateNow);
  if (isSignedIn) {
    yield* attempt('navigateAfterSignOut', () => navigateAfterSignOut(destination));
    yield* spawn(resetQueries);
  }
  yield* attempt('endLiveActivities', endLiveActivities);
  // Cancel the reminders only now: no cook is left that would schedule a new one.
  yield* attempt('cancelAllReminders', function* () {
    yield* call(cancelAllReminders);
  });
  yield* attempt('clearNotices', clearNotices);
  yield* attempt('untrackUser', untrackUser);
}

/** Signs out at all services. This may take a while. Never throws. */
export function* signOutOfServices() {
  yield* all([
    // Delete the push token. The cloud still assigns this phone to the account, and would otherwise send messages about
    // its cooks to the next user.
    signOutOf('Deletion of the push token', deleteFCMToken),
    signOutOf('Sign-out of the identity pool', iotSession.signOut),
  ]);
  yield* signOutOf('Sign-out of the identity provider', authService.signOut);
}

export function* signOutUser({ payload: mustEndRecipes }: ReturnType<typeof authActionCreators.signOutUser>) {
  const end = signOutTracker.begin();
  try {
    // Save that the user is signing out, so that the next start can finish it.
    yield* attempt('saveStateNow', saveStateNow);
    if (mustEndRecipes) yield* attempt('endRecipes', endRecipes);
    // If cooks are running, notify the user that this phone will no longer receive their alerts. Use a notification,
    // because the app may be in the background soon.
    if (yield* isCooking()) yield* spawn(attempt, 'showSignedOutNotice', showSignedOutNotice);
    yield* attempt('queueLockScreenStop', queueLockScreenStop);
    yield* attempt('deletePassword', function* () {
      yield* call(credentialStore.deletePassword);
    });
    yield* signOutLocally({ action: authActionCreators.signOutUserSuccess(), destination: SIGN_IN });
    yield* attemptPut(userClientActionCreators.handleUserClients());
    yield* signOutOfServices();
  } finally {
    end();
  }
}
