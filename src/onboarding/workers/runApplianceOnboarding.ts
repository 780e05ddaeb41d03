import { call, delay, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import {
  DeviceModelCategoryMap,
  SMART_COOKER_CATEGORY,
  SMART_TOAF_CATEGORY,
  thermometerTypes,
} from '@/base/catalogue/appliances';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { closeScreen, onboardingNavigateTo, resetRoot } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { authActionCreators as auth } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import {
  deviceSelector,
  isApplianceLimitReachedSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { findOpenOnboarding } from '../steps/openOnboardingStep';

type Request = NonNullable<ReturnType<typeof actions.connect>['payload']>;

const getCategory = ({ deviceCategory, modelNumber = '' }: Request) =>
  deviceCategory || DeviceModelCategoryMap[modelNumber] || SMART_COOKER_CATEGORY;

/** Error codes with which the identity service reports that the user is no longer signed in. */
const signedOutErrorCodes: readonly unknown[] = [
  Errors.Unauthenticated.code,
  Errors.Auth.UserNotFound.code,
  'auth/user-token-expired',
  'auth/user-disabled',
  'auth/invalid-user-token',
];

const LOST_SESSION = { isSessionLost: true };

/** Time limit for the check of the email address. The user has pressed a button and sees no reaction until then. */
const ADDRESS_LIMIT_MS = 3000;

/**
 * Checks whether the user has verified their email address. Returns the screen to open if they haven't, or if they were
 * signed out.
 */
function* checkEmailVerified(): SagaGenerator<ScreenName | undefined> {
  yield* put(auth.checkIfEmailVerified());
  const { verified, failed } = yield* race({
    verified: take(auth.checkIfEmailVerifiedSuccess),
    failed: take(auth.checkIfEmailVerifiedFailed),
    timeout: delay(ADDRESS_LIMIT_MS),
  });
  if (signedOutErrorCodes.includes(failed?.payload.code)) {
    yield* put(auth.signOutUser(false));
    return SCREENS.SIGN_IN;
  }
  // Any other failure or a timeout says nothing about the address. Use its last known state, so that the user isn't
  // kept from an appliance that is cooking.
  const isVerified = verified?.payload ?? (yield* select(userSelector)).email_verified;
  return isVerified ? undefined : SCREENS.VERIFY_ACCOUNT;
}

/** Returns the first step that an appliance of the account still needs. */
function findNextStep(device: DeviceRecord, category: string): ScreenName {
  const hasAccessories = DeviceCategoryInfo[category]?.hasAccessories;
  if (!device.is_wifi_connected) {
    const isWifiOff =
      !device.system?.wifi_mode && device.is_wifi_required && category !== SMART_TOAF_CATEGORY;
    return isWifiOff ? SCREENS.WIFI_MODE : SCREENS.SELECT_WIFI;
  }
  if (hasAccessories && !device.registered_list?.length) return SCREENS.ACCESSORY_SETUP;
  return SCREENS.SETUP_DEVICE;
}

interface Start {
  route: ScreenName;
  /** Whether the user was signed out. The sign-in then replaces all other screens. */
  isSessionLost?: boolean;
}

/** Returns the first screen of the onboarding. Undefined after an unexpected error. */
export function* getConnectRoute(request: Request): SagaGenerator<Start | undefined> {
  const { deviceId, deviceCategory, modelNumber, connectToBtOnly } = request;
  try {
    if (checkEmptyUser(yield* select(userSelector))) return { route: SCREENS.SIGN_IN };
    const isOnline = connectToBtOnly || (yield* select(isInternetReachableSelector));
    if (!isOnline) return { route: SCREENS.SELECT_DEVICE };
    const obstacle = connectToBtOnly ? undefined : yield* checkEmailVerified();
    if (obstacle) return { route: obstacle, isSessionLost: obstacle === SCREENS.SIGN_IN };
    if (!deviceId && !deviceCategory && !modelNumber) return { route: SCREENS.SELECT_DEVICE };
    const device = deviceId ? yield* select(deviceSelector, { deviceId }) : undefined;
    const isLinked = device?.is_bt_connected || (!connectToBtOnly && device?.is_wifi_connected);
    if (!device || !isLinked) return { route: SCREENS.SETUP_DEVICE };
    return { route: findNextStep(device, getCategory(request)) };
  } catch (error) {
    workerLog.error('getConnectRoute error:', error);
    return undefined;
  }
}

/**
 * Whether a hub of the account is reconnected without internet, for example in a garden. This works without the cloud.
 */
function* isHubOffline({ isReconnect, modelNumber = '' }: Request) {
  if (!isReconnect || !thermometerTypes.includes(modelNumber)) return false;
  return !(yield* select(isInternetReachableSelector));
}

/**
 * Ends an earlier set-up whose steps are still open, for example below the page of a notification. Only one set-up can
 * run at a time, and an appliance can't be found while it is connected. If the next steps are about the same appliance,
 * it stays connected.
 */
function* endEarlierSetup(nextId: string) {
  const steps = findOpenOnboarding();
  if (!steps) return;
  const { applianceId } = steps;
  yield* put(bluetooth.onboardingFailed({ deviceId: applianceId === nextId ? undefined : applianceId }));
  yield* call(closeScreen, SCREENS.ONBOARDING_MODAL);
}

/** Opens the onboarding, and waits until the user has left it. */
export function* runApplianceOnboarding({
  payload = {},
}: ReturnType<typeof actions.connect>): SagaGenerator<void> {
  const { deviceId = '', isReconnect = false } = payload;
  try {
    if (!deviceId && (yield* select(isApplianceLimitReachedSelector))) {
      modalPortal.show('ApplianceLimitReachedDrawer');
      return;
    }
    const modelNumber = payload.modelNumber || (yield* select(modelNumberSelector, { deviceId }));
    const connectToBtOnly = payload.connectToBtOnly || (yield* isHubOffline({ ...payload, modelNumber }));
    const request = { ...payload, modelNumber, connectToBtOnly };
    const start = yield* getConnectRoute(request);
    if (!start) return;
    const { route, isSessionLost } = start;
    const params = {
      deviceId,
      deviceCategory: getCategory(request),
      connectToBtOnly,
      isReconnect,
      analytics: { screen_content_id: deviceId },
    };
    yield* endEarlierSetup(deviceId);
    // Open the sign-in with an explanation. If the identity service also reports the lost session, the app opens the
    // same screen.
    if (isSessionLost) resetRoot({ index: 0, routes: [{ name: route, params: LOST_SESSION }] });
    else yield* call(onboardingNavigateTo, { route, params });
    yield* put(actions.updateConnectState({ deviceId, route }));

    const { success } = yield* race({
      success: take(bluetooth.onboardingSuccess),
      failed: take(bluetooth.onboardingFailed),
    });
    if (success) {
      yield* put(actions.updateConnectState({ deviceId: success.payload.deviceId }));
      yield* put(actions.connectSuccess(true));
      return;
    }
    const failure = Errors.ConnectionFailed({
      message: 'Failed to connect to your appliance.',
      translationKey: 'errors:device.failedToConnect',
    });
    yield* put(actions.connectFailed(failure.promiseError));
  } catch (error) {
    workerLog.error('connect saga error:', error);
  }
}
