import { memo, useState } from 'react';
import { View } from 'react-native';
import { DeviceModelCategoryMap, SMART_COOKER_CATEGORY, thermometerTypes } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import type { FeatureName } from '@/base/catalogue/features';
import { capitalize } from '@/base/text';
import { TORVEL_URL_CONSTANTS } from '@/base/websitePages';
import { useTranslation } from '@/i18n/useTranslation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { openLink } from '@/platform/links/openLink';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { probeBatteryLevelSelector } from '@/state/device/probeSelectors';
import { isReachableSelector } from '@/state/device/reachability';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { deviceBatterySelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { screenLocationSelector } from '@/state/screen/selectors';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import type { DeprecatedDrawerFooterProps } from '@/ui/design/legacy/drawer/DeprecatedDrawerFooter';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Tips } from '@/ui/shared/cards/Tips';
import { useStable } from '@/ui/shared/useStable';
import { ConnectivityDrawerDevice } from './ConnectivityDrawerDevice';
import { choose, type DevicePress, type SelectedDevice } from './entries';
import { ProcessModal } from './ProcessModal';
import { getPressOutcome } from './pressOutcome';
import { ReconnectModal } from './ReconnectModal';
import { useNotices } from './useNotices';

/** The next thing opens when this one has gone. */
const HAND_OVER_MS = 600;

interface Props {
  isOpen: boolean;
  /** Any model of the appliances that are listed, or the first letters of their models. */
  deviceType: string;
  /** Of the cook, in seconds: batteries shall last for it. */
  estCookingTime?: number;
  /** An appliance that cooks will do, too. */
  ignoreInUse?: boolean;
  isSelectMultiple?: boolean;
  /** What the appliance must be able to do. */
  checkCompatibility?: readonly FeatureName[];
  onClosed?: () => void;
  /** The drawer closes for something that must be done first. */
  onDeviceConnect?: () => void;
  onDeviceSelected: (devices: SelectedDevice[]) => void;
}

interface Question {
  entry: SelectedDevice;
  isOpen: boolean;
}

/** Asks which appliance, or which probes, a cook is for, and clears what stands in the way. */
export const ConnectivityDrawer = memo(function ConnectivityDrawer(props: Props) {
  const { deviceType, estCookingTime = 0, ignoreInUse = false, isSelectMultiple = false } = props;
  const { checkCompatibility, onClosed, onDeviceConnect, onDeviceSelected } = props;
  const { t } = useTranslation('portal', { keyPrefix: 'connectivityDrawer' });
  const styles = useStyles();
  const { connect } = useSliceActions('Device');
  const screen = useAppSelector(screenLocationSelector);
  const { deviceIds, hasAwayHub } = useList(deviceType, ignoreInUse);
  const hasNoProbes = useAppSelector(
    (state) =>
      thermometerTypes.includes(deviceType) &&
      deviceIds.every((deviceId) => getRegisteredProbes(state, { deviceId }).length === 0),
  );
  const isThermometer = thermometerTypes.includes(deviceType);

  const [isOpen, setOpen] = useState(props.isOpen);
  const [wasAsked, setWasAsked] = useState(props.isOpen);
  if (wasAsked !== props.isOpen) {
    setWasAsked(props.isOpen);
    setOpen(props.isOpen);
  }
  const [chosen, setChosen] = useState<readonly SelectedDevice[]>([]);
  const select = (entry: SelectedDevice) => setChosen((all) => choose(all, entry, isSelectMultiple));
  /** About a cook that stands in the way. */
  const [ending, setEnding] = useState<Question & { isAway: boolean }>();
  const [reconnecting, setReconnecting] = useState<Question>();

  const later = (run: () => void) => setTimeout(run, HAND_OVER_MS);
  function leaveFor(go: () => void) {
    setOpen(false);
    onDeviceConnect?.();
    later(go);
  }
  const setUp = ({ deviceId }: SelectedDevice) =>
    leaveFor(() => connect({ deviceId, modelNumber: deviceType, isReconnect: true }));
  const askToReconnect = useStable((entry: SelectedDevice) => {
    // Either may have changed while another dialog went.
    const isAway = !isReachableSelector(getStore().getState(), entry);
    if (isOpen && isAway) setReconnecting({ entry, isOpen: true });
  });
  const explain = useNotices({ deviceType, select, leaveFor });

  function press({ status, selectedDevice: entry, isOwnCook }: DevicePress) {
    const { deviceId, subDeviceId: probeAddress } = entry;
    const state = getStore().getState();
    const outcome = getPressOutcome({
      status,
      isProbe: !!probeAddress,
      isOwnCook,
      cookingTime: isThermometer ? estCookingTime : 0,
      probeLevel: probeBatteryLevelSelector(state, { probeAddress }),
      hubBattery: deviceBatterySelector(state, { deviceId }),
    });
    if (outcome === 'choose') select(entry);
    else if (outcome === 'askToReconnect') askToReconnect(entry);
    else if (outcome === 'askToEnd') {
      setEnding({ entry, isOpen: true, isAway: status === StatusEnum.InUseDisconnected });
    } else explain(outcome, entry);
  }
  function closeEnding() {
    if (!ending?.isOpen) return;
    setEnding({ ...ending, isOpen: false });
    if (ending.isAway) later(() => askToReconnect(ending.entry));
  }
  function addAppliance(component_content: string) {
    leaveFor(() => connect({ modelNumber: deviceType }));
    logClick(screen, {
      screen_context: 'connectivity_drawer',
      component_name: ComponentNames.add_appliance_button,
      component_content,
      feature_code: 'onboarding',
    });
  }

  const passed = useConnectivity(deviceType, (connectivity) =>
    chosen.filter(({ deviceId, subDeviceId }) =>
      subDeviceId
        ? // Its cook could not be ended.
          connectivity.getProbeStatus(deviceId, subDeviceId) !== StatusEnum.InUse
        : connectivity.getDeviceStatus({ deviceId, checkCompatibility, ignoreInUse }) ===
          StatusEnum.Available,
    ),
  );
  function getButton(): NonNullable<DeprecatedDrawerFooterProps['buttons']>[number] {
    if (deviceIds.length === 0) {
      return { text: t('shopTorvel'), onPress: () => openLink(TORVEL_URL_CONSTANTS.TORVEL_SHOP) };
    }
    if (hasNoProbes) return { text: t('addAppliance'), onPress: () => addAppliance(t('addAppliance')) };
    return {
      text: t('next'),
      disabled: passed.length === 0,
      onPress() {
        setOpen(false);
        later(() => onDeviceSelected(passed));
      },
    };
  }
  const isShort = deviceIds.length === 0 || (hasNoProbes && deviceIds.length === 1);
  return (
    <>
      <DeprecatedDrawer
        isOpen={isOpen}
        onClosed={() => {
          setOpen(false);
          setChosen([]);
          onClosed?.();
        }}
        size={isShort ? 'small' : 'medium'}
        headerVariant="header1"
        title={capitalize(
          t('title', {
            deviceShortCode: getShortCode(DeviceModelCategoryMap[deviceType] ?? SMART_COOKER_CATEGORY),
          }),
        )}
        buttons={[getButton()]}
      >
        {hasAwayHub && (
          <View style={styles.tip}>
            <Tips
              content={t('tips')}
              icon="infoSquare"
              color="primary"
              backgroundColor="dropShadow"
              disabled={true}
            />
          </View>
        )}
        {deviceIds.map((deviceId) => (
          <ConnectivityDrawerDevice
            key={deviceId}
            deviceId={deviceId}
            ignoreInUse={ignoreInUse}
            isSelectMultiple={isSelectMultiple}
            selectedDevices={chosen}
            checkCompatibility={checkCompatibility}
            onDevicePress={press}
            onAddProbe={setUp}
          />
        ))}
        {(!hasNoProbes || deviceIds.length === 0) && (
          <DeprecatedListItem
            role="button"
            description={t('addTorvelAppliance')}
            actionElement={<DeprecatedIcon name="addCircle" size={24} color="text" />}
            onPress={() => addAppliance(t('addTorvelAppliance'))}
          />
        )}
      </DeprecatedDrawer>
      <ProcessModal
        open={!!ending?.isOpen}
        deviceId={ending?.entry.deviceId}
        probeAddress={ending?.entry.subDeviceId}
        onClosed={closeEnding}
        onEnd={() => ending && select(ending.entry)}
      />
      <ReconnectModal
        isOpen={!!reconnecting?.isOpen}
        deviceId={reconnecting?.entry.deviceId ?? ''}
        isThermometer={isThermometer}
        onConnect={() =>
          logClick(screen, {
            screen_context: 'connectivity_drawer',
            component_name: ComponentNames.status_modal_reconnect_button,
            feature_code: 'onboarding',
          })
        }
        onClosed={() => setReconnecting((question) => question && { ...question, isOpen: false })}
        onFailed={() => {
          if (!reconnecting) return;
          setReconnecting({ ...reconnecting, isOpen: false });
          later(() => setUp(reconnecting.entry));
        }}
      />
    </>
  );
});

/** The appliances to choose from, the usable ones first. */
function useList(deviceType: string, ignoreInUse: boolean) {
  const deviceIds = useConnectivity(deviceType, ({ getCategoryDevicesSorted }) =>
    getCategoryDevicesSorted(ignoreInUse).flatMap(({ device_id }) => device_id ?? []),
  );
  const hasAwayHub = useConnectivity(
    deviceType,
    ({ getDeviceStatus }) =>
      thermometerTypes.includes(deviceType) &&
      deviceIds.some((deviceId) => getDeviceStatus({ deviceId }) === StatusEnum.Disconnected),
  );
  return { deviceIds, hasAwayHub };
}

const useStyles = makeStyles(({ spacing }) => ({ tip: { paddingBottom: spacing.s } }));
