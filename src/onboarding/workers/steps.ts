import type { UnknownAction } from '@reduxjs/toolkit';
import { put, race, type SagaGenerator, select, take, takeLatest } from 'typed-redux-saga';
import { checkIsWifiRequiredFromOnboarding } from '@/base/catalogue/features';
import { Errors, type PromiseError } from '@/base/errors';
import { getRecord } from '@/devices/bluetooth/requestTarget';
import { logEvent } from '@/platform/analytics';
import { readOwner } from '@/state/access/applianceRequest';
import { takeOutcome, withMeta } from '@/state/access/outcome';
import { departures } from '@/state/auth/departures';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { featureCompatibilitiesSelector } from '@/state/device/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';

interface Creator<Payload> {
  type: string;
  match(action: unknown): action is UnknownAction & { payload: Payload };
}

/**
 * Runs a step of the onboarding, of which the latest request counts. A person who leaves the onboarding wants none of them any
 * more: an old answer must not decide about the next appliance.
 */
export function* watchStep<Payload>(
  request: Creator<Payload>,
  failed: (error: PromiseError) => UnknownAction,
  run: (payload: Payload) => SagaGenerator<void>,
): SagaGenerator<void> {
  yield* takeLatest(request.match, function* (action) {
    const { isLeft } = yield* race({
      done: run(action.payload),
      isLeft: take(bluetooth.onboardingFailed),
      hasSignedOut: take(departures),
    });
    if (isLeft) yield* put(withMeta(failed(Errors.RequestCanceled().promiseError), readOwner(action)));
  });
}

/** Has another worker do a part. Answers why it failed. */
export function* delegate<Failure>(
  request: UnknownAction & { payload: { deviceId: string } },
  success: Creator<unknown>,
  failed: Creator<Failure>,
): SagaGenerator<Failure | undefined> {
  yield* put(request);
  const outcome = yield* takeOutcome(success, failed, { deviceId: request.payload.deviceId });
  return outcome.succeeded ? undefined : outcome.payload;
}

/** Whether the appliance has to come into a Wi-Fi before it can be somebody's. */
export function* mustJoinWifi(deviceId: string): SagaGenerator<boolean> {
  return checkIsWifiRequiredFromOnboarding({
    device: (yield* getRecord(deviceId)) ?? {},
    compatibilities: yield* select(featureCompatibilitiesSelector),
    appVersion: yield* select((state) => state.App.deviceInfo.APP_VERSION),
  });
}

type WifiEvent = 'device.wifi.connect_success' | 'device.wifi.connect_failed';

/** Tells analytics how bringing an appliance into a Wi-Fi has ended; never which one, or how. */
export function* logWifiEvent(name: WifiEvent, deviceId: string, details: object = {}): SagaGenerator<void> {
  const record = yield* getRecord(deviceId);
  logEvent(name, {
    device_id: deviceId,
    model_number: record?.device?.model_number,
    is_first_time: Number(record?.onboarding) === 1,
    screen_name: yield* select(screenLocationSelector),
    ...details,
  });
}

/** Analytics learns more of a failure than people do. */
export function getAnalyticsMessage(error: unknown, fallback = ''): string {
  const { analyticsFailureMessage, message } = (error ?? {}) as {
    analyticsFailureMessage?: string;
    message?: string;
  };
  return analyticsFailureMessage || message || fallback;
}
