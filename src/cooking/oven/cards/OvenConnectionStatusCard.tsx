/*
 * Picks at most one card that tells why an oven can't be used, and draws it. `chooseCard` derives
 * the choice from the store, and the component adds one piece of local state for a closed Wi-Fi
 * offer.
 */
import { memo, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { useAppSelector } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceDeviceStateSelector, deviceIsDeferWifiOnboardSelector } from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import {
  OvenDisconnectedStatusCard,
  OvenErrorStatusCard,
  OvenNoInternetStatusCard,
  OvenSetupWifiCard,
} from './connectionCards';

interface Props {
  deviceId: string;
  containerStyles?: StyleProp<ViewStyle>;
}

/**
 * The order of the checks sets the priority. An overheated oven shows 'noInternet' while the phone
 * is offline, and its error appears only once both the internet and the oven are reachable.
 */
function chooseCard(state: RootState, deviceId: string) {
  const props = { deviceId };
  // A state that isn't known yet also counts as no internet, because only `true` passes.
  if (isInternetReachableSelector(state) !== true) return 'noInternet';
  if (isReachableSelector(state, props)) {
    return deviceDeviceStateSelector(state, props) === DeviceState.ERROR ? 'error' : undefined;
  }
  return deviceIsDeferWifiOnboardSelector(state, props) ? 'setupWifi' : 'disconnected';
}

/** Shows why the oven can't start now. Pressing the card helps to solve the problem. */
export const OvenConnectionStatusCard = memo(function OvenConnectionStatusCard({
  deviceId,
  containerStyles,
}: Props) {
  const card = useAppSelector((state) => chooseCard(state, deviceId));
  // Id of the oven for which the user has closed the Wi-Fi offer. Other ovens still show theirs.
  const [declined, setDeclined] = useState<string>();
  // Closing hides the set-up offer only. If the same oven later counts as 'disconnected', that
  // card still appears.
  if (!card || (card === 'setupWifi' && declined === deviceId)) return null;
  return (
    <View style={containerStyles}>
      {card === 'noInternet' && <OvenNoInternetStatusCard />}
      {card === 'error' && <OvenErrorStatusCard deviceId={deviceId} />}
      {card === 'setupWifi' && (
        <OvenSetupWifiCard deviceId={deviceId} onClose={() => setDeclined(deviceId)} />
      )}
      {card === 'disconnected' && <OvenDisconnectedStatusCard deviceId={deviceId} />}
    </View>
  );
});
