/*
 * Runs one pairing attempt at a time and picks the view that matches its state. The outer
 * component counts attempts and uses the count as the key of PairingAttempt, so a new count throws
 * away everything the old attempt held, including the state inside usePairing. The count rises
 * when the step regains focus or when useRestartWhenOnline asks for a restart.
 */
import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { APP_ERROR } from '@/base/errors';
import { goBack } from '@/navigation/navigationService';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { OnboardingRouteParams, OnboardingStepProps } from '../params';
import { BluetoothConnected } from './BluetoothConnected';
import { BluetoothFailed } from './BluetoothFailed';
import { CookerOrHubPairing } from './CookerOrHubPairing';
import { FactoryReset } from './FactoryReset';
import { OvenPairing } from './OvenPairing';
import { RegisteredToAnotherAccount } from './RegisteredToAnotherAccount';
import { REGISTRATION_UNKNOWN_ERROR, usePairing } from './usePairing';

/** Step that pairs the chosen appliance with this phone. The pairing restarts when the user returns to the step. */
export function BluetoothPairing({ route: { params = {} } }: OnboardingStepProps) {
  const isFocused = useIsFocused();
  const [visit, setVisit] = useState({ isFocused, count: 0 });
  // Setting state while rendering makes React render again before the children, and this
  // comparison keeps that from looping. Leaving stores { isFocused: false, count: 0 } and keeps
  // the attempt mounted; returning stores count 1, which mounts a new one.
  if (visit.isFocused !== isFocused) {
    setVisit({ isFocused, count: isFocused ? visit.count + 1 : visit.count });
  }
  const restartPairing = () => setVisit({ isFocused, count: visit.count + 1 });
  return <PairingAttempt key={visit.count} params={params} restart={restartPairing} />;
}

/**
 * Restarts the pairing when the phone is back online. `isWaiting` is true after a pairing that failed because the phone
 * couldn't check whether the appliance is registered to an account.
 */
function useRestartWhenOnline(isWaiting: boolean, restartPairing: () => void): void {
  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  // Stays true once the phone has been offline, even if it is online again before the error
  // arrives; the restart then follows at once. The remount clears it, so a repeated failure while
  // online can't restart in a loop.
  const wasOffline = useRef(false);
  const begin = useEffectEvent(restartPairing);
  useEffect(() => {
    if (isOffline) wasOffline.current = true;
    else if (isWaiting && wasOffline.current) begin();
  }, [isWaiting, isOffline]);
}

interface PairingAttemptProps {
  params: OnboardingRouteParams;
  restart: () => void;
}

function PairingAttempt({ params, restart }: PairingAttemptProps) {
  const { deviceCategory = '', isReconnect, connectToBtOnly } = params;
  const pairing = usePairing(params);
  const { deviceId, deviceName, isWifiRequired, isPaired, error, hasFailedToRegister } = pairing;
  const isOven = deviceCategory === SMART_TOAF_CATEGORY;
  useRestartWhenOnline(error?.translationKey === REGISTRATION_UNKNOWN_ERROR, restart);
  const needsReset = error?.code === APP_ERROR.NEED_FACTORY_RESET;

  if (needsReset && isOven) return <FactoryReset deviceId={deviceId} deviceCategory={deviceCategory} />;
  // Errors are tested before isPaired, so a failure after a successful connection, such as a
  // refused registration, still replaces the success view.
  if (error && (needsReset || error.code === APP_ERROR.ALREADY_REGISTERED)) {
    return <RegisteredToAnotherAccount {...{ deviceId, deviceName, deviceCategory, error, isReconnect }} />;
  }
  if (error) {
    const failure = {
      deviceId,
      deviceName,
      deviceCategory,
      error,
      hasFailedToRegister,
      isReconnect,
      connectToBtOnly,
    };
    return <BluetoothFailed {...failure} tryAgain={goBack} />;
  }
  // OvenPairing shows the paired state itself, so ovens never reach BluetoothConnected.
  if (isOven) return <OvenPairing {...pairing} />;
  if (isPaired) {
    return (
      <BluetoothConnected {...{ deviceName, deviceCategory, isWifiRequired, isReconnect, connectToBtOnly }} />
    );
  }
  return <CookerOrHubPairing {...pairing} {...{ deviceCategory, isReconnect, connectToBtOnly }} />;
}
