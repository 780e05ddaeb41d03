import type { UnknownAction } from '@reduxjs/toolkit';
import { put, race, type SagaGenerator, select, take, takeLatest } from 'typed-redux-saga';
import { checkIsWifiRequiredFromOnboarding } from '@/base/catalogue/features';
import { Errors, type PromiseError } from '@/base/errors';
import { getBluetoothRecord } from '@/devices/bluetooth/requestTarget';
import { logEvent } from '@/platform/analytics';
import { getRequestIds } from '@/state/access/applianceRequestState';
import { takeOutcome, withMeta } from '@/state/access/outcome';
import { signedOutActions } from '@/state/auth/signedOutActions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { featureCompatibilitiesSelector } from '@/state/device/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';

interface Creator<Payload> {
  type: string;
  match(action: unknown): action is UnknownAction & { payload: Payload };
}

/**
 * Runs a step of the onboarding. A new request replaces the previous one. If the user leaves the onboarding, the step
 * is cancelled, so that a late response can't affect the next appliance.
 */
export function* watchOnboardingStep<Payload>(
  request: Creator<Payload>,
  failed: (error: PromiseError) => UnknownAction,
  run: (payload: Payload) => SagaGenerator<void>,
): SagaGenerator<void> {
  yield* takeLatest(request.match, function* (action) {
    const { isLeft } = yield* race({
      done: run(action.payload),
      isLeft: take(bluetooth.onboardingFailed),
      hasSignedOut: take(signedOutActions),
    });
    if (isLeft) yield* put(withMeta(failed(Errors.RequestCanceled().promiseError), getRequestIds(action)));
  });
}

/**
 * Dispatches a request that another saga handles, and waits for the result. Returns the error if the request failed.
 */
export function* dispatchAndWait<Failure>(
  request: UnknownAction & { payload: { deviceId: string } },
  success: Creator<unknown>,
  failed: Creator<Failure>,
): SagaGenerator<Failure | undefined> {
  yield* put(request);
  const outcome = yield* takeOutcome(success, failed, { deviceId: request.payload.deviceId });
  return outcome.succeeded ? undefined : outcome.payload;
}

/** Whether the appliance must join a Wi-Fi network during its set-up. */
export function* mustJoinWifi(deviceId: string): SagaGenerator<boolean> {
  return checkIsWifiRequiredFromOnboarding({
    device: (yield* getBluetoothRecord(deviceId)) ?? {},
    compatibilities: yield* select(featureCompatibilitiesSelector),
    appVersion: yield* select((state) => state.App.deviceInfo.APP_VERSION),
  });
}

type WifiEvent = 'device.wifi.connect_success' | 'device.wifi.connect_failed';

/**
 * Logs whether connecting an appliance to a Wi-Fi network has succeeded. The network's name and password must never be
 * logged.
 */
export function* logWifiEvent(name: WifiEvent, deviceId: string, details: object = {}): SagaGenerator<void> {
  const record = yield* getBluetoothRecord(deviceId);
  logEvent(name, {
    device_id: deviceId,
    model_number: record?.device?.model_number,
    is_first_time: Number(record?.onboarding) === 1,
    screen_name: yield* select(screenLocationSelector),
    ...details,
  });
}

/** Returns the error's message for analytics, which can be more detailed than the message for the user. */
export function getAnalyticsMessage(error: unknown, fallback = ''): string {
  const { analyticsFailureMessage, message } = (error ?? {}) as {
    analyticsFailureMessage?: string;
    message?: string;
  };
  return analyticsFailureMessage || message || fallback;
}
