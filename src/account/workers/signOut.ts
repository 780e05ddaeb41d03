import type { UnknownAction } from '@reduxjs/toolkit';
import { all, call, delay, put, race, select, spawn, take } from 'typed-redux-saga';
import { resetQueries } from '@/account/resetQueries';
import { type Destination, openToAll, SIGN_IN } from '@/account/routing/destination';
import { open } from '@/account/routing/useNavigateTo';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { untrackUser } from '@/cloud/signedInUser/tracking';
import { withdrawAllReminders } from '@/devices/alerts/notices/cookNotices';
import { clearNotices, tellOfSilence } from '@/devices/alerts/notices/signOutNotice';
import { iotSession } from '@/devices/iot/session';
import { unsubscribeToAllDevices } from '@/devices/iot/subscriptions';
import { getCurrentRoute } from '@/navigation/navigationService';
import { removeUtmTags } from '@/platform/analytics';
import { credentialStore } from '@/platform/credentials';
import { authService } from '@/platform/identity';
import { giveUpFCMToken, oweFCMToken } from '@/platform/push/getFCMToken';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { authActionCreators } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { isAuthenticated } from '@/state/auth/user';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceNameSelector, modelNumberSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { userClientActionCreators } from '@/state/userClient/actions';
import { pickRecipes } from '@/state/waiting/picks';
import { showStopByHand } from '@/ui/design/toast/showCommandFailure';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { attempt } from './attempt';
import { signOuts } from './running';
import { endLiveActivities, oweLockScreen } from './userClient';

const END_COOKS_LIMIT_MS = 10_000;
const DISCONNECT_LIMIT_MS = 2000;
const NETWORK_LIMIT_MS = 5000;

function* isCooking() {
  return Object.keys(yield* select(uniqueProcessesSelector)).length > 0;
}

/** Ends every running cook, or the recipes. Nothing comes back in time when an appliance doesn't answer. */
export function* endCooks(which?: { isOnlyForRecipes: boolean }) {
  if (!(yield* isCooking())) return { failed: undefined, timeout: undefined };
  yield* put(processActionCreators.clearAllProcesses(which));
  return yield* race({
    success: take(processActionCreators.clearAllProcessesSuccess),
    failed: take(processActionCreators.clearAllProcessesFailed),
    timeout: delay(END_COOKS_LIMIT_MS),
  });
}

/** The names of what goes on heating for recipes. */
function findHeating(state: RootState): string[] {
  const recipes = Object.values(pickRecipes(uniqueProcessesSelector(state)));
  const heats = (deviceId: string) =>
    !thermometerTypes.includes(modelNumberSelector(state, { deviceId })) &&
    recipes.some(({ guidedId }) => whoseCook(state, { deviceId, guidedId }) === 'recipe');
  return Object.keys(uniqueDevicesSelector(state))
    .filter(heats)
    .map((deviceId) => deviceNameSelector(state, { deviceId }));
}

/** The recipes end, and nothing else does: what cooks without one goes on. */
function* endRecipes() {
  yield* endCooks({ isOnlyForRecipes: true });
  const names = yield* select(findHeating);
  if (names.length > 0) showStopByHand(names.join(', '));
}

// Each step is tried on its own: after a failure the last user's appliances or session would stay.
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

function leadAway(destination: Destination): void {
  // A person who reads there why they were signed out, or signs in already, isn't led away.
  if (openToAll.includes(getCurrentRoute()?.name ?? '')) return;
  dialogs.hideAll();
  open(destination);
}

/** What is gone with the person. Nobody reaches a screen of theirs any more. */
interface Departure {
  action: ReturnType<
    typeof authActionCreators.signOutUserSuccess | typeof authActionCreators.deleteUserSuccess
  >;
  destination: Destination;
}

/** Lets go of the appliances and then of the person, without a word to any service. Never fails. */
export function* depart({ action, destination }: Departure) {
  const isSomebody = yield* call(isAuthenticated);
  yield* disconnectAppliances();
  const userId = yield* select(userIdSelector);
  yield* attemptPut(guidedCookingV2Actions.putAwayCustomRecipes(userId));
  yield* attemptPut(action);
  oweFCMToken();
  // Else a person who closes the app now would be signed in at its next start.
  yield* attempt('storeAtOnce', storeAtOnce);
  if (isSomebody) {
    yield* attempt('leadAway', () => leadAway(destination));
    yield* spawn(resetQueries);
  }
  yield* attempt('endLiveActivities', endLiveActivities);
  // Now that no cook is known which would put one there.
  yield* attempt('withdrawAllReminders', function* () {
    yield* call(withdrawAllReminders);
  });
  yield* attempt('clearNotices', clearNotices);
  yield* attempt('untrackUser', untrackUser);
}

/** Tells the services that nobody is signed in here. They may take their time. Never fails. */
export function* signOutEverywhere() {
  yield* all([
    // The cloud still knows this phone as one of the account's, and would tell the next person of its cooks.
    signOutOf('Giving up the address for push messages', giveUpFCMToken),
    signOutOf('Sign-out of the identity pool', iotSession.signOut),
  ]);
  yield* signOutOf('Sign-out of the identity provider', authService.signOut);
}

export function* signOutUser({ payload: mustEndRecipes }: ReturnType<typeof authActionCreators.signOutUser>) {
  const end = signOuts.begin();
  try {
    // That the person is leaving.
    yield* attempt('storeAtOnce', storeAtOnce);
    if (mustEndRecipes) yield* attempt('endRecipes', endRecipes);
    // The phone may lie in a pocket soon, and nobody else calls them.
    if (yield* isCooking()) yield* spawn(attempt, 'tellOfSilence', tellOfSilence);
    yield* attempt('oweLockScreen', oweLockScreen);
    yield* attempt('forgetPassword', function* () {
      yield* call(credentialStore.forgetPassword);
    });
    yield* depart({ action: authActionCreators.signOutUserSuccess(), destination: SIGN_IN });
    yield* attemptPut(userClientActionCreators.handleUserClients());
    yield* signOutEverywhere();
  } finally {
    end();
  }
}
