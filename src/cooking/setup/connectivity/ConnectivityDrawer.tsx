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
import type { ComingCook } from '@/state/device/comingCook';
import { StatusEnum } from '@/state/device/connectivity';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { useConnectivity } from '@/state/device/useConnectivity';
import { screenLocationSelector } from '@/state/screen/selectors';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import type { DeprecatedDrawerFooterProps } from '@/ui/design/legacy/drawer/DeprecatedDrawerFooter';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Tips } from '@/ui/shared/cards/Tips';
import { InsertProbeNote } from '../InsertProbeNote';
import { ConnectivityDrawerDevice } from './ConnectivityDrawerDevice';
import { choose, type SelectedDevice } from './entries';
import { ProcessModal } from './ProcessModal';
import { ReconnectModal } from './ReconnectModal';
import { useObstacles } from './useObstacles';

/** The next thing opens when this one has gone. */
const HAND_OVER_MS = 600;

interface Props {
  isOpen: boolean;
  /** Any model of the appliances that are listed, or the first letters of their models. */
  deviceType: string;
  /** The cook that begins on the chosen probes as soon as the drawer has closed. */
  comingCook?: ComingCook;
  /** Of the cook, in seconds: batteries shall last for it. */
  estCookingTime?: number;
  /** What the appliance is for, where that has a record already. It may have had one of these before. */
  askingCookId?: string;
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

/** Asks which appliance, or which probes, a cook is for, and clears what stands in the way. */
export const ConnectivityDrawer = memo(function ConnectivityDrawer(props: Props) {
  const { deviceType, estCookingTime = 0, ignoreInUse = false, isSelectMultiple = false } = props;
  const { askingCookId, checkCompatibility, onClosed, onDeviceConnect, onDeviceSelected } = props;
  const { t } = useTranslation('portal', { keyPrefix: 'connectivityDrawer' });
  const styles = useStyles();
  const { connect } = useSliceActions('Device');
  const screen = useAppSelector(screenLocationSelector);
  const { deviceIds, hasAwayHub, hasNoProbes } = useList(deviceType, ignoreInUse, askingCookId);

  const [isOpen, setOpen] = useState(props.isOpen);
  const [wasAsked, setWasAsked] = useState(props.isOpen);
  if (wasAsked !== props.isOpen) {
    setWasAsked(props.isOpen);
    setOpen(props.isOpen);
  }
  const [chosen, setChosen] = useState<readonly SelectedDevice[]>([]);
  const select = (entry: SelectedDevice) => setChosen((all) => choose(all, entry, isSelectMultiple));

  const later = (run: () => void) => setTimeout(run, HAND_OVER_MS);
  function leaveFor(go: () => void) {
    setOpen(false);
    onDeviceConnect?.();
    later(go);
  }
  const setUp = ({ deviceId }: SelectedDevice) =>
    leaveFor(() => connect({ deviceId, modelNumber: deviceType, isReconnect: true }));
  const obstacles = useObstacles({ deviceType, estCookingTime, isOpen, select, later, leaveFor, setUp });

  function addAppliance(component_content: string) {
    leaveFor(() => connect({ modelNumber: deviceType }));
    logClick(screen, {
      screen_context: 'connectivity_drawer',
      component_name: ComponentNames.add_appliance_button,
      component_content,
      feature_code: 'onboarding',
    });
  }

  const passed = useConnectivity(
    deviceType,
    (connectivity) =>
      chosen.filter(({ deviceId, subDeviceId }) =>
        subDeviceId
          ? // Its cook could not be ended.
            connectivity.getProbeStatus(deviceId, subDeviceId) !== StatusEnum.InUse
          : connectivity.getDeviceStatus({ deviceId, checkCompatibility, ignoreInUse }) ===
            StatusEnum.Available,
      ),
    askingCookId,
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
        note={
          <InsertProbeNote
            cooks={passed.map(({ subDeviceId }) => ({ ...props.comingCook, probe_address: subDeviceId }))}
          />
        }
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
            askingCookId={askingCookId}
            isSelectMultiple={isSelectMultiple}
            selectedDevices={chosen}
            checkCompatibility={checkCompatibility}
            onDevicePress={obstacles.press}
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
      <ProcessModal {...obstacles.ending} />
      <ReconnectModal {...obstacles.reconnecting} />
    </>
  );
});

/** The appliances to choose from, the usable ones first. */
function useList(deviceType: string, ignoreInUse: boolean, askingCookId: string | undefined) {
  const deviceIds = useConnectivity(
    deviceType,
    ({ getCategoryDevicesSorted }) =>
      getCategoryDevicesSorted(ignoreInUse).flatMap(({ device_id }) => device_id ?? []),
    askingCookId,
  );
  const isThermometer = thermometerTypes.includes(deviceType);
  const hasAwayHub = useConnectivity(
    deviceType,
    ({ getDeviceStatus }) =>
      isThermometer &&
      deviceIds.some((deviceId) => getDeviceStatus({ deviceId }) === StatusEnum.Disconnected),
  );
  const hasNoProbes = useAppSelector(
    (state) =>
      isThermometer && deviceIds.every((deviceId) => getRegisteredProbes(state, { deviceId }).length === 0),
  );
  return { deviceIds, hasAwayHub, hasNoProbes };
}

const useStyles = makeStyles(({ spacing }) => ({ tip: { paddingBottom: spacing.s } }));
