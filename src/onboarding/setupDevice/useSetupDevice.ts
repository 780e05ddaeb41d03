import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { ACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import { lastLocationSelector } from '@/state/screen/selectors';
import type { OnboardingRouteParams } from '../params';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { getNearbyAppliances, hasDisplay } from './nearbyAppliances';

/** The scan handles at most one found appliance within this time. */
const SCAN_EVERY_MS = 50;

export interface SetupDeviceProps {
  deviceCategory: string;
  params: OnboardingRouteParams;
}

/** The listed appliances, and from what they were selected. */
interface ApplianceList {
  peripherals?: Readonly<Record<string, DiscoveredPeripheral>>;
  deviceCategory?: string;
  appliances: readonly DiscoveredPeripheral[];
}

/** Searches for appliances while the screen has the focus, and opens the pairing of the chosen one. */
export function useSetupDevice({ params, deviceCategory }: SetupDeviceProps) {
  const isFocused = useIsFocused();
  const hasTimeDrift = useAppSelector(hasTimeDriftSelector);
  const { permissionRequired } = useBluetoothRequirements();
  const canScan = !hasTimeDrift && !permissionRequired;
  const { scan, stopScan, reconnectBtForAll, disconnect, setBtState } = useSliceActions('Bluetooth');
  const peripherals = useAppSelector(({ Bluetooth }) => Bluetooth.peripherals);
  const [list, setList] = useState<ApplianceList>({ appliances: [] });
  if (list.peripherals !== peripherals || list.deviceCategory !== deviceCategory) {
    const appliances = getNearbyAppliances(peripherals, deviceCategory, list.appliances);
    setList({ peripherals, deviceCategory, appliances });
  }
  const { appliances } = list;
  /** Results of an earlier scan. Ignored, because these appliances may be out of range or no longer ready to pair. */
  const outdated = useRef<readonly DiscoveredPeripheral[]>(undefined);
  /** ID of the appliance whose pairing was opened last. */
  const [chosenId, setChosenId] = useState('');

  const startScan = useEffectEvent(() => {
    if (!canScan) return;
    // Only reconnect appliances that are cooking. Other reconnections would disturb the search.
    reconnectBtForAll({ isOnlyForCooks: true });
    if (chosenId) {
      // The user has returned from the pairing. Disconnect the appliance, because it can't be found while it is
      // connected.
      disconnect({ deviceId: chosenId, removeBond: true });
      setChosenId('');
    }
    outdated.current = appliances;
    setBtState({ peripherals: {}, scannedPeripherals: {} });
    scan({ scanEvery: hasDisplay(deviceCategory) ? SCAN_EVERY_MS : 0, scanDevice: true });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another kind of appliance needs a new scan
  useEffect(() => {
    if (!isFocused || !canScan) return;
    startScan();
    return () => void stopScan();
  }, [isFocused, canScan, deviceCategory, stopScan]);
  useAppStateChanged(
    (change) => {
      if (isFocused && ACTIVE_APP_STATE.includes(change)) startScan();
    },
    [isFocused],
  );

  function choose(peripheral: DiscoveredPeripheral) {
    const deviceId = peripheral.advertisingData?.device_id ?? '';
    const { isReconnect, connectToBtOnly } = params;
    setChosenId(deviceId);
    openOnboardingStep(SCREENS.BLUETOOTH_PAIRING, {
      peripheral,
      deviceCategory,
      isReconnect,
      connectToBtOnly,
      analytics: { screen_content_id: deviceId },
    });
  }

  const isChosenByUser = hasDisplay(deviceCategory) || !!params.isLinked;
  const chooseByItself = useEffectEvent(choose);
  const hasChosen = useRef(false);
  useEffect(() => {
    if (!isFocused) hasChosen.current = false;
    else if (canScan && !isChosenByUser && !hasChosen.current && appliances !== outdated.current) {
      const [hub] = appliances;
      if (!hub) return;
      hasChosen.current = true;
      chooseByItself(hub);
    }
  }, [isFocused, canScan, isChosenByUser, appliances]);

  const { replace } = useAppNavigation();
  const canChooseAgain = useAppSelector(lastLocationSelector) === SCREENS.SELECT_DEVICE;
  const chooseAgain = () => replace(SCREENS.SELECT_DEVICE);
  useBackHandler(canChooseAgain, chooseAgain);

  return {
    hasTimeDrift,
    permissionRequired,
    appliances,
    isChosenByUser,
    choose,
    chosenId,
    /** Returns to the choice of the category. Undefined if the user didn't come from there. */
    chooseAgain: canChooseAgain ? chooseAgain : undefined,
  };
}
