/*
 * Renders an appliance, or a hub with its probes, as list entries and reports presses to the
 * parent. `ConnectivityDrawerDevice` gets the connectivity status and picks the kind of row. A row
 * for an appliance or probe combines the status with the current selection into the shown status,
 * which goes to its `DeviceCard` and into the press report, together with the ids and whether the
 * user takes part in the cook. The rows keep no selection themselves: a press changes their look
 * only when the parent passes new `selectedDevices`.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getDeviceImage } from '@/base/catalogue/appliancePictures';
import { thermometerTypes } from '@/base/catalogue/appliances';
import type { FeatureName } from '@/base/catalogue/features';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { StatusEnum } from '@/state/device/connectivity';
import {
  deviceDeviceSelector,
  deviceNameSelector,
  modelNumberSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { useConnectivity } from '@/state/device/useConnectivity';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { getCurrentCookIds, isWaitingToCook } from '@/state/process/cookOwner';
import { getSessionId } from '@/state/process/probeCooks';
import { processSessionIdSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Header } from '@/ui/shared/screen/Header';
import { DeviceCard } from './DeviceCard';
import { getShownStatus, isChosen, type PressedDevice, type SelectedDevice } from './entries';

/**
 * Props that the rows of appliances and probes have in common. `HubRows` hands them on to its
 * probes unchanged.
 */
interface Choice {
  requestingCookId?: string;
  isSelectMultiple?: boolean;
  selectedDevices: readonly SelectedDevice[];
  onDevicePress: (press: PressedDevice) => void;
}

interface Props extends Choice {
  deviceId: string;
  /**
   * This and `checkCompatibility` affect only the status of an appliance or hub. The status of a
   * probe is requested without them.
   */
  ignoreInUse?: boolean;
  checkCompatibility?: readonly FeatureName[];
  onAddProbe: (hub: SelectedDevice) => void;
}

/** Row for an appliance, or rows for a hub and its probes. */
export const ConnectivityDrawerDevice = memo(function ConnectivityDrawerDevice(props: Props) {
  const { deviceId, requestingCookId, ignoreInUse, checkCompatibility } = props;
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const status = useConnectivity(
    modelNumber,
    ({ getDeviceStatus }) => getDeviceStatus({ deviceId, checkCompatibility, ignoreInUse }),
    requestingCookId,
  );
  // Separate components let each kind of row call its own hooks. Branches within one component
  // would break the fixed order of hooks if the model number changed.
  const Rows = thermometerTypes.includes(modelNumber) ? HubRows : ApplianceRow;
  return <Rows {...props} status={status} />;
});

interface RowProps extends Props {
  status: StatusEnum;
}

function ApplianceRow({
  deviceId,
  status,
  isSelectMultiple = false,
  selectedDevices,
  onDevicePress,
}: RowProps) {
  const device = useAppSelector((state) => deviceDeviceSelector(state, { deviceId }));
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const isOwnCook = useIsOwnCook({ deviceId });
  const selectedDevice = { deviceId };
  // An appliance is shown as selected only while it is available. If a chosen one goes offline,
  // the row shows "disconnected", although `selectedDevices` still contains it.
  const shown = getShownStatus(status, false, isChosen(selectedDevices, selectedDevice));
  // Uses the shown status, not the original one, so a chosen appliance is checked as selected. If
  // the result is true, the card shows the "in use" text instead of the status text.
  const isIdle = useAppSelector((state) => isWaitingToCook(state, { deviceId, status: shown }));
  return (
    <DeviceCard
      name={name}
      icon={getDeviceImage(device)}
      isRadio={!isSelectMultiple}
      status={shown}
      isReserved={isIdle}
      onPress={() => onDevicePress({ status: shown, selectedDevice, isOwnCook })}
    />
  );
}

/**
 * Shows the hub's name above its probes, or a row for adding a probe if there are none. The hub
 * itself can be pressed only while it is disconnected. That press concerns the whole hub, so it
 * carries no `subDeviceId`.
 */
function HubRows({ deviceId, status, onAddProbe, ...choice }: RowProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'connectivityDrawer' });
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const { sortedProbes } = useSmartThermometer({ deviceId });
  const styles = useStyles();
  // The connection belongs to the hub, so losing it disables the rows of all its probes.
  const isDisconnected = status === StatusEnum.Disconnected;
  const rows = (
    <>
      <View style={styles.header}>
        <Header type="secondary" title={name.toUpperCase()} />
      </View>
      {sortedProbes.length === 0 && (
        <DeprecatedListItem
          description={t('addProbe')}
          actionElement={<DeprecatedIcon name="addCircle" size={24} color="text" />}
          role="button"
          disabled={isDisconnected}
          onPress={() => onAddProbe({ deviceId })}
        />
      )}
      {sortedProbes.map((probe) => (
        <ProbeRow
          key={probe.address}
          {...choice}
          deviceId={deviceId}
          probe={probe}
          disabled={isDisconnected}
        />
      ))}
    </>
  );
  // While the hub is connected, the rows handle presses themselves. Otherwise a single button
  // encloses them, and a press anywhere on it reports the hub.
  if (!isDisconnected) return <View>{rows}</View>;
  return (
    <PressableOpacity
      role="button"
      aria-label={`${name}, ${t('disconnected')}`}
      onPress={() => choice.onDevicePress({ status, selectedDevice: { deviceId }, isOwnCook: false })}
    >
      {/* Let presses pass through the rows to the button around them. In browsers, a disabled row would block them. */}
      <View style={styles.untouched}>{rows}</View>
    </PressableOpacity>
  );
}

interface ProbeRowProps extends Choice {
  deviceId: string;
  probe: ProbeRecord;
  disabled: boolean;
}

function ProbeRow({
  deviceId,
  probe,
  disabled,
  requestingCookId,
  isSelectMultiple = false,
  selectedDevices,
  onDevicePress,
}: ProbeRowProps) {
  const { address = '', name } = probe;
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // The status comes from the hub's id and the probe's address, because a probe has no device
  // record of its own here.
  const status = useConnectivity(
    modelNumber,
    ({ getProbeStatus }) => getProbeStatus(deviceId, address),
    requestingCookId,
  );
  const isOwnCook = useIsOwnCook({ deviceId, address });
  const selectedDevice = { deviceId, subDeviceId: address };
  // Passing `true` lets a probe with a low battery appear as selected, too. With `false`, a chosen
  // entry with the status `LowBattery` would keep showing that status.
  const shown = getShownStatus(status, true, isChosen(selectedDevices, selectedDevice));
  return (
    <DeviceCard
      name={name}
      isRadio={!isSelectMultiple}
      status={shown}
      probeAddress={address}
      disabled={disabled}
      onPress={() => onDevicePress({ status: shown, selectedDevice, isOwnCook })}
    />
  );
}

/** Whether the user takes part in the current cook of a probe, or of the whole appliance if `address` is undefined. */
function useIsOwnCook(target: { deviceId: string; address?: string }): boolean {
  const { deviceId, address } = target;
  const sessionId = useAppSelector((state) => {
    const records = { processes: uniqueProcessesSelector(state), devices: uniqueDevicesSelector(state) };
    // Turns the id into a string, and a missing id into an empty one, so that the checks below
    // need only one test.
    const ownSessionId = String(getSessionId(records, target) || '');
    // For a probe, stop here even without an id. The lookups below know only the hub, so for a
    // free probe p1 they could return the cook of p2.
    if (ownSessionId || address) return ownSessionId;
    // Look for the id elsewhere, too: a cook that waits for the cooker's Start button has no record yet.
    return processSessionIdSelector(state, { deviceId }) ?? getCurrentCookIds(state, { deviceId })[0] ?? '';
  });
  // The hook must run on each render, so it is called with an empty id, too, when there is no
  // cook.
  return useDeviceSharing({ deviceId, sessionId }).isJoinedCook({ sessionId });
}

const useStyles = makeStyles(({ spacing }) => ({
  // Cancel the page's margin, because the header already has one.
  header: { marginHorizontal: -spacing.sm },
  untouched: { pointerEvents: 'none' },
}));
