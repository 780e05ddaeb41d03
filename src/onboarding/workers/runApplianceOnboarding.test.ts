/*
 * Runs the onboarding saga in a test store and checks which screen a connect request opens first,
 * how the connect state ends, and what the appliance limit blocks. The tests build a store with
 * openApp, dispatch a connect action, and then read Device.connectState or the recorded action
 * types. Sagas run synchronously until they have to wait, so most expectations can follow a
 * dispatch directly. Only the test of the silent email check has to advance a clock.
 */
import { put, takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { type AppError, Errors } from '@/base/errors';
import { authActionCreators as auth } from '@/state/auth/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceMap } from '@/state/device/types';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { onboardingRootSaga } from './onboardingRootSaga';

const model = (model_number: string, more: object = {}) => ({ device: { model_number }, ...more });
const online = { is_wifi_connected: 1, system: { wifi_mode: 1 } };
/**
 * The keys are the IDs that the requests below pass as deviceId. The records differ just in the
 * fields that getConnectRoute and findNextStep read: the two connection flags, the Wi-Fi mode,
 * whether Wi-Fi is required, and the registered probes.
 */
const devices: DeviceMap = {
  asleep: model('TV12-4D-HUB'),
  hub: model('TV12-4D-HUB', { is_bt_connected: 1 }),
  hubWithoutProbes: model('TV12-4D-HUB', online),
  hubWithProbes: model('TV12-4D-HUB', { ...online, is_bt_connected: 1, registered_list: ['p1'] }),
  cookerWithoutWifi: model('TP21-6-WIFI', { is_wifi_required: true, is_bt_connected: 1 }),
  cooker: model('TP21-6-WIFI', { ...online, is_wifi_required: true }),
  oven: model('TV11', { is_wifi_required: true, is_bt_connected: 1 }),
};

/** A cooker on the Wi-Fi whose settings this phone hasn't received. */
const cookerOnline = model('TP21-6-WIFI', { is_wifi_connected: 1, is_wifi_required: true });

/**
 * With all eight records the account is at the appliance limit, and a request without a deviceId
 * opens the drawer instead of a screen. Seven records let such requests through.
 */
const { asleep: _, ...few } = devices;

interface World {
  isSignedIn?: boolean;
  isOnline?: boolean;
  /** Result of checking the user's email address, or the error. 'silence' means no response. */
  isVerified?: boolean | AppError | 'silence';
  /**
   * The flag stored on the user before the check. It decides when the check times out or fails
   * without a lost session: after Errors.Unknown, true leads to SelectDevice, and a missing flag
   * to VerifyAccount.
   */
  wasVerified?: boolean;
  uniqueDevices?: DeviceMap;
}

function openApp({
  isSignedIn = true,
  isOnline = true,
  isVerified = true,
  wasVerified,
  uniqueDevices = few,
}: World = {}) {
  const app = startTestStore({
    state: {
      Auth: { user: isSignedIn ? { user_id: 'ann', email_verified: wasVerified } : {} },
      Network: { netInfo: { isInternetReachable: isOnline } },
      Device: { uniqueDevices },
    },
    families: [
      onboardingRootSaga,
      function* () {
        // Answers the email check in place of the app's own handler. The reply isn't lost,
        // although it is sent while the request is still being dispatched: redux-saga queues
        // nested puts until the requesting saga waits in its race.
        yield* takeEvery(auth.checkIfEmailVerified, function* () {
          if (isVerified === 'silence') return;
          // Tests the type, not the truth of the value, because false is a valid successful answer
          // and has no promiseError.
          yield* put(
            typeof isVerified === 'boolean'
              ? auth.checkIfEmailVerifiedSuccess(isVerified)
              : auth.checkIfEmailVerifiedFailed(isVerified.promiseError),
          );
        });
      },
    ],
  });
  const types = () => app.actions.map(({ type }) => type);
  return { ...app, types, start: () => app.getState().Device.connectState };
}

// Each row holds the world, the request and the expected first screen. For example,
// hubWithoutProbes is on the Wi-Fi, but reconnecting it offline turns on connectToBtOnly. Its
// Wi-Fi link then doesn't count, and without Bluetooth it starts at SetupDevice. The hub has
// Bluetooth but no Wi-Fi, so the same request leads to SelectWifi.
test.each<[World, object | undefined, string]>([
  [{ isSignedIn: false, isOnline: false }, {}, 'SignIn'],
  [{ isOnline: false }, { deviceId: 'cooker' }, 'SelectDevice'],
  [{ isOnline: false }, { deviceId: 'cooker', isReconnect: true }, 'SelectDevice'],
  [{ isOnline: false }, { deviceId: 'hubWithoutProbes', isReconnect: true }, 'SetupDevice'],
  [{ isOnline: false }, { deviceId: 'hub', isReconnect: true }, 'SelectWifi'],
  [{ isVerified: Errors.Unauthenticated() }, {}, 'SignIn'],
  [{ isVerified: Errors.Unknown(), wasVerified: true }, {}, 'SelectDevice'],
  [{ isVerified: Errors.Unknown() }, {}, 'VerifyAccount'],
  [{ isVerified: false }, { deviceCategory: '3' }, 'VerifyAccount'],
  [{}, undefined, 'SelectDevice'],
  [{}, { modelNumber: 'TV11' }, 'SetupDevice'],
  [{}, { deviceCategory: '4' }, 'SetupDevice'],
  [{ uniqueDevices: { asleep: model('TV12-4D-HUB') } }, { deviceId: 'asleep' }, 'SetupDevice'],
  [{}, { deviceId: 'hub' }, 'SelectWifi'],
  [{}, { deviceId: 'hubWithoutProbes' }, 'AccessorySetup'],
  [{ isVerified: false }, { deviceId: 'hubWithoutProbes', connectToBtOnly: true }, 'SetupDevice'],
  [{ isVerified: false }, { deviceId: 'hubWithProbes', connectToBtOnly: true }, 'SetupDevice'],
  [{}, { deviceId: 'cookerWithoutWifi' }, 'WifiMode'],
  [{}, { deviceId: 'cooker' }, 'SetupDevice'],
  [{ uniqueDevices: { online: cookerOnline } }, { deviceId: 'online' }, 'SetupDevice'],
  [{}, { deviceId: 'oven' }, 'SelectWifi'],
])('%o: connecting %o starts at %s', (world, request, route) => {
  const app = openApp(world);
  app.dispatch(actions.connect(request));
  expect(app.start()).toMatchObject({ route, loading: true });
  // A user who was already signed out also gets SignIn, but without a sign-out action. That action
  // is expected only if the check finds that the session is lost.
  expect(app.types().includes('SIGN_OUT_USER')).toBe(route === 'SignIn' && world.isSignedIn !== false);
});

test('checking the email address delays adding an appliance by 3 s at most', async () => {
  vi.useFakeTimers();
  const app = openApp({ isVerified: 'silence', wasVerified: true });
  app.dispatch(actions.connect());
  // The async variant also runs promise callbacks, which the saga needs to resume after its delay.
  await vi.advanceTimersByTimeAsync(3000);
  expect(app.start().route).toBe('SelectDevice');
});

test('connecting an appliance ends with the onboarding, and only the latest request counts', () => {
  const app = openApp();
  const navigation = { getParent: () => undefined };
  const ends = () => app.types().filter((type) => /^DEVICE_CONNECT_(SUCCESS|FAILED)/.test(type));
  // Start a second onboarding, although the user has left the first one without ending it.
  app.dispatch(actions.connect({ deviceId: 'oven' }));
  app.dispatch(actions.connect());
  app.dispatch(bluetooth.onboardingSuccess({ navigation, deviceId: 'new' }));
  // If the first saga were still waiting for its outcome, this one success would be reported
  // twice.
  expect(ends()).toEqual(['DEVICE_CONNECT_SUCCESS']);
  expect(app.start()).toMatchObject({ deviceId: 'new', data: true });

  app.dispatch(actions.connect());
  app.dispatch(bluetooth.onboardingFailed({ navigation }));
  expect(ends()).toHaveLength(2);
  expect(app.start()).toMatchObject({ error: { translationKey: 'errors:device.failedToConnect' } });
});

test("a user with the maximum number of appliances can't add a new one, but can reconnect their own", () => {
  const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: '', promise: Promise.resolve({}) });
  const app = openApp({ uniqueDevices: { ...devices } });
  app.dispatch(actions.connect());
  // The saga returns before it stores a route, so the connect state stays without one.
  expect(app.start().route).toBeUndefined();
  expect(show).toHaveBeenCalledExactlyOnceWith('ApplianceLimitReachedDrawer');
  app.dispatch(actions.connect({ deviceId: 'oven' }));
  expect(app.start().route).toBe('SelectWifi');
});
