import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { CLOUD_STATUS } from '@/base/catalogue/statusCodes';
import { Errors, type PromiseError } from '@/base/errors';
import { isNameTooLong, isOpen } from '@/devices/networks/networks';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import type { BluetoothDeviceRecord, ScannedNetwork } from '@/state/bluetooth/types';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { OnboardingRouteParams } from '../params';
import { describeAppliance } from '../steps/describeAppliance';
import { openStep } from '../steps/openStep';
import { useStepAfterCloud } from '../steps/useStepAfterCloud';
import { useOutcome, useWifiRequest } from './useOutcome';

/** Until an appliance that didn't answer is asked again what it hears. */
const RETRY_MS = 10_000;
const NO_NETWORKS: ScannedNetwork[] = [];
const BLUETOOTH_OFF = Errors.Permissions.BluetoothRequired().promiseError;

function useRecord<Answer>(deviceId: string, select: (device: BluetoothDeviceRecord) => Answer) {
  return useAppSelector(({ Bluetooth }) => select(Bluetooth.uniqueDevices[deviceId] ?? {}));
}

const useIsSwitchedOn = (deviceId: string) =>
  useRecord(deviceId, ({ system }) => Number(system?.wifi_mode ?? 0) !== 0);

/** Has an appliance tell of its Wi-Fi, and asks again while it doesn't answer. Says whether it tells, or why it doesn't. */
function useWifiReports(deviceId: string) {
  const isFocused = useIsFocused();
  const isBluetoothOn = useAppSelector(deviceBtStateSelector) === 'on';
  const { initializeWifiSetup } = useSliceActions('Bluetooth');
  const prepare = useEffectEvent(() => initializeWifiSetup({ deviceId }));
  useEffect(() => void prepare(), []);
  const preparation = useWifiRequest('initializeWifiSetupState', deviceId);
  const { error = null, loading } = preparation;
  // It stands there until an answer comes, not only until the next question.
  const [obstacle, setObstacle] = useState<PromiseError | null>(null);
  if (!loading && obstacle !== error) setObstacle(error);
  const wasOn = useRef(isBluetoothOn);
  useEffect(() => {
    const isBack = isBluetoothOn && !wasOn.current;
    wasOn.current = isBluetoothOn;
    if (!isFocused || !error) return;
    const timer = setTimeout(() => prepare(), isBack ? 0 : RETRY_MS);
    return () => clearTimeout(timer);
  }, [isFocused, error, isBluetoothOn]);
  // What was asked when Bluetooth went off only says that it failed.
  const reason = obstacle && !isBluetoothOn ? BLUETOOTH_OFF : obstacle;
  return { isReady: preparation.data === true, obstacle: reason };
}

/** Whether the appliance itself has said that its Wi-Fi is on. */
export function useIsWifiOn(deviceId: string): boolean {
  const { isReady } = useWifiReports(deviceId);
  return useIsSwitchedOn(deviceId) && isReady;
}

/** The networks that an appliance hears, and the one that it is on. */
function useNetworks(deviceId: string) {
  const scanned = useRecord(deviceId, ({ scanned_network }) => scanned_network?.scanned ?? NO_NETWORKS);
  const network = useRecord(deviceId, (device) => device.network);
  const cloudStatus = useRecord(deviceId, ({ status }) => Number(status?.cloud_status ?? 0));
  const isWifiOn = useIsSwitchedOn(deviceId);
  const current =
    network?.connected && cloudStatus === CLOUD_STATUS.CONNECTION_ACCEPTED ? network : undefined;
  return {
    hasNetworks: scanned.length > 0,
    /** The one through which it has reached the cloud. */
    current,
    others: current ? scanned.filter(({ ssid }) => ssid !== current.ssid) : scanned,
    macAddress: network?.mac,
    isWifiOn,
  };
}

interface Options {
  /** Says that the appliance can't take a network's name. */
  onNameTooLong: () => void;
}

/** Finds the networks around an appliance and brings it into an open one, or leaves it in the one that it is on. */
export function useWifiList(params: OnboardingRouteParams, { onNameTooLong }: Options) {
  const { deviceId = '', isReconnect, isChangeNetwork, analytics } = params;
  const next = { isReconnect, isChangeNetwork, ...describeAppliance(params), isOnboarding: true };
  const isFocused = useIsFocused();
  const networks = useNetworks(deviceId);
  const chooseNext = useStepAfterCloud(params);
  const translateError = useErrorTranslation();
  const { startWifiNetworkTimer, stopWifiNetworkTimer, connectToCloud, registerDeviceAndSubscribe } =
    useSliceActions('Bluetooth');
  const [error, setError] = useState<PromiseError | null>(null);
  /** The network that is being joined from here. */
  const [joined, setJoined] = useState<string>();
  /** Every join registers the appliance, too. */
  const [isKeeping, setKeeping] = useState(false);

  const { isReady, obstacle } = useWifiReports(deviceId);
  const isPolling = isReady && isFocused && joined === undefined;
  useEffect(() => {
    if (!isPolling) return;
    startWifiNetworkTimer({ deviceId });
    return () => void stopWifiNetworkTimer();
  }, [isPolling, deviceId, startWifiNetworkTimer, stopWifiNetworkTimer]);

  // The screens above follow their joins themselves: one join leads on once.
  const join = useWifiRequest('registerAndConnectToWifiState', deviceId);
  useOutcome(join, (outcome) => {
    if (!isFocused) return;
    setError(outcome.error);
    if (!outcome.error) openStep(SCREENS.CLOUD_CONNECTION, next);
  });
  useOutcome(useWifiRequest('connectToCloudState', deviceId), () => setJoined(undefined));

  const registration = useWifiRequest('registerDeviceAndSubscribeState', deviceId);
  useOutcome(registration, (outcome) => {
    setKeeping(false);
    if (!isKeeping || !isFocused) return;
    setError(outcome.error);
    if (!outcome.error) chooseNext()();
  });

  function choose(network: ScannedNetwork) {
    if (isNameTooLong(network)) {
      onNameTooLong();
      return;
    }
    setError(null);
    if (!isOpen(network)) {
      openStep(SCREENS.UNLOCK_WIFI, { network, ...next });
      return;
    }
    if (joined === network.ssid) return;
    setKeeping(false);
    setJoined(network.ssid);
    stopWifiNetworkTimer();
    connectToCloud({ deviceId, network, isChangeNetwork });
  }

  function keepCurrent() {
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
    /** The appliance has said what it hears. */
    isListed: isReady && networks.hasNetworks,
    isWifiOff: isReady && !networks.isWifiOn,
    isRegistering: registration.loading,
    joining: join.loading ? joined : undefined,
    /** Nobody searches for networks at the moment. */
    isBlocked: !isReady && obstacle !== null,
    error: translateError(error ?? obstacle),
    choose,
    keepCurrent,
    openOther: () => openStep(SCREENS.OTHER_NETWORK, next),
  };
}
