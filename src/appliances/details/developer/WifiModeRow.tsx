/*
 * Shows the stored Wi-Fi mode as a switch and, when toggled, sends the opposite value to the
 * appliance over Bluetooth.
 */
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceSystemSelector, isBtConnectedSelector } from '@/state/device/selectors';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { OnOffSwitch } from '@/ui/design/legacy/OnOffSwitch';

/** Turns a hub's Wi-Fi off and on. Only possible over Bluetooth. */
export function WifiModeRow({ deviceId }: { deviceId: string }) {
  const { write } = useSliceActions('Bluetooth');
  const { updateDevice } = useSliceActions('Device');
  const isNear = useAppSelector((state) => Boolean(isBtConnectedSelector(state, { deviceId })));
  const isOn = useAppSelector((state) => Boolean(deviceSystemSelector(state, { deviceId })?.wifi_mode));

  function toggle() {
    // Nothing may be written or changed in the store without a Bluetooth connection.
    if (!isNear) return;
    write({ deviceId, updates: ['wifi_mode'], values: [isOn ? 0 : 1] });
    // Switching off also ends the connection, so the store is told at once. Switching on doesn't
    // yet mean being connected, so the flag is left alone.
    if (isOn) updateDevice({ deviceId, device: { is_wifi_connected: 0 } });
  }
  return (
    <DeprecatedListItem
      description="Wifi Mode"
      hasPadding={true}
      disabled={!isNear}
      actionElement={<OnOffSwitch label="Wifi Mode" isOn={isOn} disabled={!isNear} onToggle={toggle} />}
    />
  );
}
