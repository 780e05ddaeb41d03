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

function chooseCard(state: RootState, deviceId: string) {
  const props = { deviceId };
  if (isInternetReachableSelector(state) !== true) return 'noInternet';
  if (isReachableSelector(state, props)) {
    return deviceDeviceStateSelector(state, props) === DeviceState.ERROR ? 'error' : undefined;
  }
  return deviceIsDeferWifiOnboardSelector(state, props) ? 'setupWifi' : 'disconnected';
}

/** Says in one line why the oven can't be started now, and leads on from there. */
export const OvenConnectionStatusCard = memo(function OvenConnectionStatusCard({
  deviceId,
  containerStyles,
}: Props) {
  const card = useAppSelector((state) => chooseCard(state, deviceId));
  // A person who puts Wi-Fi off has read the offer; another oven's is new.
  const [declined, setDeclined] = useState<string>();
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
