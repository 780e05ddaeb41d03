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
import { getSessionId } from '@/state/process/probeCooks';
import { processSessionIdSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import { getCurrentCooks, isHeldIdle } from '@/state/process/whose';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Header } from '@/ui/shared/screen/Header';
import { DeviceCard } from './DeviceCard';
import { type DevicePress, getShownStatus, isChosen, type SelectedDevice } from './entries';

interface Choice {
  askingCookId?: string;
  isSelectMultiple?: boolean;
  selectedDevices: readonly SelectedDevice[];
  onDevicePress: (press: DevicePress) => void;
}

interface Props extends Choice {
  deviceId: string;
  ignoreInUse?: boolean;
  checkCompatibility?: readonly FeatureName[];
  onAddProbe: (hub: SelectedDevice) => void;
}

/** An appliance of the list, or a hub with its probes. */
export const ConnectivityDrawerDevice = memo(function ConnectivityDrawerDevice(props: Props) {
  const { deviceId, askingCookId, ignoreInUse, checkCompatibility } = props;
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const status = useConnectivity(
    modelNumber,
    ({ getDeviceStatus }) => getDeviceStatus({ deviceId, checkCompatibility, ignoreInUse }),
    askingCookId,
  );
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
  const shown = getShownStatus(status, false, isChosen(selectedDevices, selectedDevice));
  const isIdle = useAppSelector((state) => isHeldIdle(state, { deviceId, status: shown }));
  return (
    <DeviceCard
      name={name}
      icon={getDeviceImage(device)}
      isRadio={!isSelectMultiple}
      status={shown}
      isHeldIdle={isIdle}
      onPress={() => onDevicePress({ status: shown, selectedDevice, isOwnCook })}
    />
  );
}

function HubRows({ deviceId, status, onAddProbe, ...choice }: RowProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'connectivityDrawer' });
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const { sortedProbes } = useSmartThermometer({ deviceId });
  const styles = useStyles();
  const isAway = status === StatusEnum.Disconnected;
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
          disabled={isAway}
          onPress={() => onAddProbe({ deviceId })}
        />
      )}
      {sortedProbes.map((probe) => (
        <ProbeRow key={probe.address} {...choice} deviceId={deviceId} probe={probe} disabled={isAway} />
      ))}
    </>
  );
  if (!isAway) return <View>{rows}</View>;
  return (
    <PressableOpacity
      role="button"
      aria-label={`${name}, ${t('disconnected')}`}
      onPress={() => choice.onDevicePress({ status, selectedDevice: { deviceId }, isOwnCook: false })}
    >
      {/* A browser would keep the touch in what is disabled. */}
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
  askingCookId,
  isSelectMultiple = false,
  selectedDevices,
  onDevicePress,
}: ProbeRowProps) {
  const { address = '', name } = probe;
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const status = useConnectivity(
    modelNumber,
    ({ getProbeStatus }) => getProbeStatus(deviceId, address),
    askingCookId,
  );
  const isOwnCook = useIsOwnCook({ deviceId, address });
  const selectedDevice = { deviceId, subDeviceId: address };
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

/** Whether the user takes part in the cook that runs on a probe or, without an address, on the appliance. */
function useIsOwnCook(question: { deviceId: string; address?: string }): boolean {
  const { deviceId, address } = question;
  const sessionId = useAppSelector((state) => {
    const facts = { processes: uniqueProcessesSelector(state), devices: uniqueDevicesSelector(state) };
    const own = String(getSessionId(facts, question) || '');
    if (own || address) return own;
    // What waits at a cooker has no record yet.
    return processSessionIdSelector(state, { deviceId }) ?? getCurrentCooks(state, { deviceId })[0] ?? '';
  });
  return useDeviceSharing({ deviceId, sessionId }).isJoinedCook({ sessionId });
}

const useStyles = makeStyles(({ spacing }) => ({
  // The header brings the page's margin itself.
  header: { marginHorizontal: -spacing.sm },
  untouched: { pointerEvents: 'none' },
}));
