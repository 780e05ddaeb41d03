/*
 * Drives the pairing of one appliance as a chain of effects, in which each stage waits for the
 * data of the one before. A device ID in the parameters starts a scan, and the peripheral that it
 * finds is then connected; without an ID, a peripheral from the parameters is connected directly.
 * If Wi-Fi is required, the connection leads straight to the network step. Otherwise the appliance
 * is registered first, and the registration leads to that step or ends the onboarding. Results
 * come back through request states in the Bluetooth slice, not as return values of the actions.
 */
import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { getApplianceRequestState } from '@/state/access/applianceRequestState';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { usePromise } from '@/state/hooks/usePromise';
import type { RootState } from '@/state/slices';
import type { OnboardingRouteParams } from '../params';
import { getAdvertisedName } from '../setupDevice/nearbyAppliances';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { needsWifi } from './needsWifi';

/** Translation key of the error for when it is unknown who owns the appliance. */
export const REGISTRATION_UNKNOWN_ERROR = 'errors:bluetooth.registrationStatusUnknown';

/**
 * Counts from the moment the screen gets the focus. Losing it earlier cancels the start.
 */
const START_DELAY_MS = 500;
/** Time for which a success is shown, so that the user can read it. */
const STEP_DELAY_MS = 1000;
const WIFI_DELAY_MS = 2000;

/** Calls `callback` once `cause` has been set for the given time without a change. */
function useDelayedAction(cause: unknown, delayMs: number, callback: () => void) {
  // The timer calls the callback of the latest render. As a dependency, the callback would restart
  // the timer on each render, because callers pass a new function every time.
  const runCallback = useEffectEvent(callback);
  useEffect(() => {
    // When the cause becomes falsy, the cleanup of the previous run has already cleared the timer,
    // so the action is cancelled.
    if (!cause) return;
    const timer = setTimeout(() => runCallback(), delayMs);
    return () => clearTimeout(timer);
  }, [cause, delayMs]);
}

/** Pairs an appliance, registers it if it needs no Wi-Fi, and opens the Wi-Fi step. */
export function usePairing(params: OnboardingRouteParams) {
  const { deviceCategory, connectToBtOnly } = params;
  const isFocused = useIsFocused();
  const navigation = useAppNavigation();
  const client = useGraphqlClient();
  const { scanForDevice, checkIfAvailableAndConnect, registerDevice, onboardingSuccess } =
    useSliceActions('Bluetooth');
  const { activateWarranty } = useSliceActions('Device');

  const scan = usePromise(
    useAppSelector(({ Bluetooth }) =>
      getApplianceRequestState(Bluetooth.scanForDeviceState, params.deviceId ?? ''),
    ),
  );
  const found = scan.data?.peripheral;
  const [peripheral, setPeripheral] = useState(params.peripheral);
  // Setting state while rendering is allowed only behind such a condition: once the peripheral is
  // stored, both are equal and the loop ends.
  if (found && found !== peripheral) setPeripheral(found);
  const deviceId = peripheral?.advertisingData?.device_id ?? '';

  // An empty ID in the parameters also falls back to the advertised one, hence `||`.
  const recordId = params.deviceId || deviceId;
  const getDevice = (state: RootState) => btUniqueDeviceSelector(state)[recordId]?.device;
  const storedName = useAppSelector((state) => getDevice(state)?.device_name);
  const modelNumber = useAppSelector((state) => getDevice(state)?.model_number);
  const isWifiRequired = useAppSelector((state) => needsWifi(state, recordId, deviceCategory));
  const connection = usePromise(
    useAppSelector(({ Bluetooth }) =>
      getApplianceRequestState(Bluetooth.checkIfAvailableAndConnectState, deviceId),
    ),
  );
  const registration = usePromise(
    useAppSelector(({ Bluetooth }) => getApplianceRequestState(Bluetooth.registerDeviceState, deviceId)),
  );

  // Returning to the screen runs this again. An ID takes precedence over a peripheral, and with
  // neither there is nothing to pair, so the screen closes.
  useDelayedAction(isFocused, START_DELAY_MS, () => {
    if (params.deviceId) scanForDevice({ deviceId: params.deviceId });
    else if (peripheral) checkIfAvailableAndConnect({ peripheral, connectToBtOnly });
    else navigation.goBack();
  });
  const connectFound = useEffectEvent(() => {
    if (found) checkIfAvailableAndConnect({ peripheral: found, connectToBtOnly });
  });
  useEffect(() => {
    if (found) connectFound();
  }, [found]);

  // Doesn't depend on the focus, unlike the steps below: while the hook stays mounted, leaving the
  // screen doesn't stop the registration.
  useDelayedAction(!isWifiRequired && connection.data, STEP_DELAY_MS, () => registerDevice({ deviceId }));
  const handleRegistered = useEffectEvent(() => {
    refetchActiveQuery(client, 'GetHomeFeed');
    if (!isWifiRequired) activateWarranty({ deviceId });
  });
  useEffect(() => {
    if (registration.data) handleRegistered();
  }, [registration.data]);

  const openWifiStep = () =>
    openOnboardingStep(SCREENS.SELECT_WIFI, {
      deviceId,
      deviceCategory,
      analytics: { screen_content_id: deviceId, model_number: modelNumber },
    });
  // Leaving the screen within the delay cancels the step, so it can't open on top of another
  // screen.
  useDelayedAction(isFocused && isWifiRequired && connection.data, WIFI_DELAY_MS, openWifiStep);
  useDelayedAction(isFocused && !isWifiRequired && registration.data, STEP_DELAY_MS, () => {
    // The user only wants Bluetooth, so end here. Just opening the Wi-Fi step would already prepare the appliance for a
    // network.
    if (connectToBtOnly) onboardingSuccess({ navigation, deviceId });
    else openWifiStep();
  });

  return {
    deviceId,
    deviceName: (peripheral && getAdvertisedName(peripheral)) || storedName || '',
    isWifiRequired,
    isConnected: Boolean(connection.data),
    isRegistering: registration.loading,
    isPaired: Boolean(isWifiRequired ? connection.data : registration.data),
    error: connection.error ?? registration.error ?? scan.error,
    /** Whether the registration has failed, rather than the Bluetooth connection. */
    hasFailedToRegister:
      Boolean(registration.error) || connection.error?.translationKey === REGISTRATION_UNKNOWN_ERROR,
  };
}

export type Pairing = ReturnType<typeof usePairing>;
