import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { CLOUD_STATUS } from '@/base/catalogue/statusCodes';
import { Errors, type PromiseError } from '@/base/errors';
import { isNetworkNameTooLong, isOpen } from '@/devices/networks/networks';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import type { BluetoothDeviceRecord, ScannedNetwork } from '@/state/bluetooth/types';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { OnboardingRouteParams } from '../params';
import { getApplianceParams } from '../steps/getApplianceParams';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { useStepAfterCloud } from '../steps/useStepAfterCloud';
import { useWifiRequest, useWifiRequestOutcome } from './useWifiRequestOutcome';

/** Pause before an appliance that didn't respond is asked for its networks again. */
const RETRY_MS = 10_000;
const NO_NETWORKS: ScannedNetwork[] = [];
const BLUETOOTH_OFF = Errors.Permissions.BluetoothRequired().promiseError;

function useRecord<Answer>(deviceId: string, select: (device: BluetoothDeviceRecord) => Answer) {
  return useAppSelector(({ Bluetooth }) => select(Bluetooth.uniqueDevices[deviceId] ?? {}));
}

const useIsSwitchedOn = (deviceId: string) =>
  useRecord(deviceId, ({ system }) => Number(system?.wifi_mode ?? 0) !== 0);

/**
 * Makes an appliance report its Wi-Fi state, and retries until it responds. Returns whether it reports, or the error.
 */
function useWifiReports(deviceId: string) {
  const isFocused = useIsFocused();
  const isBluetoothOn = useAppSelector(deviceBtStateSelector) === 'on';
  const { initializeWifiSetup } = useSliceActions('Bluetooth');
  const prepare = useEffectEvent(() => initializeWifiSetup({ deviceId }));
  useEffect(() => void prepare(), []);
  const preparation = useWifiRequest('initializeWifiSetupState', deviceId);
  const { error = null, loading } = preparation;
  // Keeps the last error visible during the next attempt.
  const [obstacle, setObstacle] = useState<PromiseError | null>(null);
  if (!loading && obstacle !== error) setObstacle(error);
  const wasOn = useRef(isBluetoothOn);
  useEffect(() => {
    const isTurnedOnAgain = isBluetoothOn && !wasOn.current;
    wasOn.current = isBluetoothOn;
    if (!isFocused || !error) return;
    const timer = setTimeout(() => prepare(), isTurnedOnAgain ? 0 : RETRY_MS);
    return () => clearTimeout(timer);
  }, [isFocused, error, isBluetoothOn]);
  // If Bluetooth was turned off during a request, report that. The request's own error doesn't mention it.
  const reason = obstacle && !isBluetoothOn ? BLUETOOTH_OFF : obstacle;
  return { isReady: preparation.data === true, obstacle: reason };
}

/** Whether the appliance has reported that its Wi-Fi is on. */
export function useIsWifiOn(deviceId: string): boolean {
  const { isReady } = useWifiReports(deviceId);
  return useIsSwitchedOn(deviceId) && isReady;
}

/** Returns the networks in the appliance's range, and the network that the appliance uses. */
function useNetworks(deviceId: string) {
  const scanned = useRecord(deviceId, ({ scanned_network }) => scanned_network?.scanned ?? NO_NETWORKS);
  const network = useRecord(deviceId, (device) => device.network);
  const cloudStatus = useRecord(deviceId, ({ status }) => Number(status?.cloud_status ?? 0));
  const isWifiOn = useIsSwitchedOn(deviceId);
  const current =
    network?.connected && cloudStatus === CLOUD_STATUS.CONNECTION_ACCEPTED ? network : undefined;
  return {
    hasNetworks: scanned.length > 0,
    /** The network over which the appliance has reached the cloud. */
    current,
    others: current ? scanned.filter(({ ssid }) => ssid !== current.ssid) : scanned,
    macAddress: network?.mac,
    isWifiOn,
  };
}

interface Options {
  /** Called if a network's name is too long for the appliance. */
  onNameTooLong: () => void;
}

/**
 * Finds the networks in the appliance's range. From this list, the appliance can join an open network or keep its
 * current network.
 */
export function useWifiList(params: OnboardingRouteParams, { onNameTooLong }: Options) {
  const { deviceId = '', isReconnect, isChangeNetwork, analytics } = params;
  const next = { isReconnect, isChangeNetwork, ...getApplianceParams(params), isOnboarding: true };
  const isFocused = useIsFocused();
  const networks = useNetworks(deviceId);
  const chooseNext = useStepAfterCloud(params);
  const translateError = useErrorTranslation();
  const { startWifiNetworkTimer, stopWifiNetworkTimer, connectToCloud, registerDeviceAndSubscribe } =
    useSliceActions('Bluetooth');
  const [error, setError] = useState<PromiseError | null>(null);
  /** Name of the open network that is being joined from this screen. */
  const [joined, setJoined] = useState<string>();
  /**
   * Whether the user keeps the current network. The registration alone doesn't show this, because joining another
   * network registers the appliance, too.
   */
  const [isKeeping, setKeeping] = useState(false);

  const { isReady, obstacle } = useWifiReports(deviceId);
  const isPolling = isReady && isFocused && joined === undefined;
  useEffect(() => {
    if (!isPolling) return;
    startWifiNetworkTimer({ deviceId });
    return () => void stopWifiNetworkTimer();
  }, [isPolling, deviceId, startWifiNetworkTimer, stopWifiNetworkTimer]);

  // Ignore joins from the screens above this one: they open the next step themselves.
  const join = useWifiRequest('registerAndConnectToWifiState', deviceId);
  useWifiRequestOutcome(join, (outcome) => {
    if (!isFocused) return;
    setError(outcome.error);
    if (!outcome.error) openOnboardingStep(SCREENS.CLOUD_CONNECTION, next);
  });
  useWifiRequestOutcome(useWifiRequest('connectToCloudState', deviceId), () => setJoined(undefined));

  const registration = useWifiRequest('registerDeviceAndSubscribeState', deviceId);
  useWifiRequestOutcome(registration, (outcome) => {
    setKeeping(false);
    if (!isKeeping || !isFocused) return;
    setError(outcome.error);
    if (!outcome.error) chooseNext()();
  });

  function choose(network: ScannedNetwork) {
    if (isNetworkNameTooLong(network)) {
      onNameTooLong();
      return;
    }
    setError(null);
    if (!isOpen(network)) {
      openOnboardingStep(SCREENS.UNLOCK_WIFI, { network, ...next });
      return;
    }
    if (joined === network.ssid) return;
    setKeeping(false);
    setJoined(network.ssid);
    stopWifiNetworkTimer();
    connectToCloud({ deviceId, network, isChangeNetwork });
  }

  function keepCurrentNetwork() {
    if (registration.loading || join.loading) return;
    setError(null);
    setKeeping(true);
    registerDeviceAndSubscribe({ deviceId, isChangeNetwork });
    logClick(SCREENS.SELECT_WIFI, {
      component_name: ComponentNames.wifi_already_connected_button,
      component_content: 'Continue',
      component_content_id: deviceId,
      feature_code: 'onboarding',
      model_number: analytics?.model_number,
    });
  }

  return {
    ...networks,
    /** Whether the appliance has reported its networks. */
    isListed: isReady && networks.hasNetworks,
    isWifiOff: isReady && !networks.isWifiOn,
    isRegistering: registration.loading,
    joining: join.loading ? joined : undefined,
    /** Whether an error currently prevents the search for networks. */
    isBlocked: !isReady && obstacle !== null,
    error: translateError(error ?? obstacle),
    choose,
    keepCurrent: keepCurrentNetwork,
    openOther: () => openOnboardingStep(SCREENS.OTHER_NETWORK, next),
  };
}
