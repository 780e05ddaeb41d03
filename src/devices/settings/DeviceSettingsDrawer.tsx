/*
 * Builds the drawer of quick settings from rows that depend on the kind of appliance: brightness
 * and light for an oven, probe connectivity for a hub, and volume, firmware and advanced settings
 * for both. The drawer works out once whether the appliance is connected or updating, and hands
 * each row its own `disabled` flag. Rows with a slider or button change the appliance in place
 * through `useDeviceSystem`. Rows with an arrow share one handler factory, which logs the click,
 * opens a page and closes the drawer. All rows are drawn by `Row`, which also covers the disabled
 * ones.
 */
import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate, setParams } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import {
  deviceDeviceStateSelector,
  deviceManifestVersionSelector,
  deviceSelector,
  hasNewUpdateSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ListItem, type ListItemProps } from '@/ui/design/controls/ListItem';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CustomSlider } from '@/ui/shared/slider/CustomSlider';
import { OvenLightButton } from './OvenLightButton';
import { useDeviceSystem } from './useDeviceSystem';
import { VolumeSlider } from './VolumeSlider';

const { firmware_version_button, probe_connectivity_button, advanced_settings_button } =
  ComponentNames.quick_settings;

const useTexts = () => useTranslation('portal', { keyPrefix: 'deviceSettingsDrawer' }).t;

/** Drawer with the most common settings of an appliance, and links to the others. */
export const DeviceSettingsDrawer = memo(function DeviceSettingsDrawer({
  deviceId,
}: DialogProps['DeviceSettingsDrawer']) {
  const t = useTexts();
  const hide = useDialogHide();
  const { isConnected, otaStatus } = useDevice({ deviceId });
  const model_number = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const deviceState = useAppSelector((state) => deviceDeviceStateSelector(state, { deviceId }));
  // Close the drawer if the appliance is removed. This may happen while its settings are open, or while the user is on
  // a page that was opened from them.
  const isRemoved = useAppSelector((state) => !deviceSelector(state, { deviceId }));
  // `isRemoved` is a boolean, so reports about an appliance that still exists don't run this
  // effect again.
  useEffect(() => {
    if (isRemoved) hide();
  }, [isRemoved, hide]);
  // The catalogue's entries are compared as prefixes, so a longer model number that starts with
  // one of them also counts as a hub. Whatever matches none of them gets the oven's rows.
  const isHub = thermometerTypes.some((model) => model_number.startsWith(model));
  // Either sign is enough: the update status or the state that the appliance is in. The two
  // needn't change at the same moment.
  const isUpdating = otaStatus === OtaStatus.LOADING || deviceState === DeviceState.OTA_IN_PROGRESS;
  // Locks the controls that send settings. Rows that only open a page are less strict: while a
  // connected oven is updating, its sliders are locked, but the firmware row can still be pressed.
  // Advanced settings stay available even offline.
  const isLocked = !isConnected || isUpdating;

  // Returns a press handler, so calling this during rendering neither logs nor navigates.
  // `component_name` is the name of the pressed row in analytics.
  const createOpenScreen = (screen: ScreenName, component_name: string, params?: object) => () => {
    logClick(isHub ? SCREENS.COOK_CONTROL_MAIN : SCREENS.OVEN_CONTROL, {
      feature_code: 'quick_settings',
      component_name,
      component_content_id: deviceId,
      model_number,
    });
    // Makes the drawer open again when the user returns to this page.
    setParams({ reopenSettingsDrawer: true, deviceId });
    // Must come after `setParams`, which marks the page that is open now. After navigating, the
    // mark would land on the new page. `params` is spread last, so an entry in it would replace
    // `deviceId`.
    navigate(screen, { deviceId, ...params });
    hide();
  };
  // Passed on to the probe and advanced pages as a parameter. The firmware page is opened without
  // it.
  const analytics = { screen_content_id: deviceId, model_number };

  return (
    <DrawerComponent title={t('title')}>
      {!isHub && <BrightnessRow deviceId={deviceId} disabled={isLocked} />}
      <Row
        title={t('volume')}
        rightComponent={<VolumeSlider deviceId={deviceId} disabled={isLocked} useBreakpointWidth={true} />}
        disabled={isLocked}
      />
      {!isHub && <OvenLightRow deviceId={deviceId} disabled={isLocked} />}
      <FirmwareRow
        deviceId={deviceId}
        isUpdating={isUpdating}
        disabled={!isConnected}
        onPress={createOpenScreen(SCREENS.FIRMWARE_UPDATE_FROM_MORE, firmware_version_button)}
      />
      {isHub && (
        <Row
          title={t('probeConnectivity')}
          icon={{ name: 'signalGood' }}
          hasArrow={true}
          disabled={!isConnected}
          onPress={createOpenScreen(SCREENS.PROBE_CONNECTIVITY, probe_connectivity_button, { analytics })}
        />
      )}
      <Row
        title={t('advancedSettings')}
        icon={{ name: 'settings' }}
        hasArrow={true}
        onPress={createOpenScreen(SCREENS.APPLIANCE_DETAILS, advanced_settings_button, {
          popToTop: true,
          analytics,
        })}
      />
    </DrawerComponent>
  );
});

/**
 * The drawer's own rows read their values from the store by `deviceId`, so the drawer only has to
 * pass the id and what it has decided about locking and navigation.
 */
interface OwnRowProps extends Pick<ListItemProps, 'disabled' | 'onPress'> {
  deviceId: string;
}

function BrightnessRow({ deviceId, disabled }: OwnRowProps) {
  const t = useTexts();
  const { brightness, set } = useDeviceSystem(deviceId);
  // The value is set when the user lets go of the slider, not at each position on the way.
  // Dragging from 20 to 80 therefore makes one change, to 80.
  const slider = (
    <CustomSlider
      value={brightness}
      onSlidingComplete={(value) => set('brightness', value)}
      disabled={disabled}
      useBreakpointWidth={true}
      accessibilityLabel={t('brightness')}
    />
  );
  return (
    <Row title={t('brightness')} icon={{ name: 'brightness' }} rightComponent={slider} disabled={disabled} />
  );
}

function OvenLightRow({ deviceId, disabled }: OwnRowProps) {
  const t = useTexts();
  return (
    <Row
      title={t('ovenLight')}
      description={t('ovenLightDescription')}
      rightComponent={<OvenLightButton deviceId={deviceId} disabled={disabled} />}
      disabled={disabled}
    />
  );
}

/**
 * `isUpdating` is taken out here because `ListItem` has no use for it. `rest` carries `disabled`
 * and `onPress` to the row.
 */
function FirmwareRow({ deviceId, isUpdating, ...rest }: OwnRowProps & { isUpdating: boolean }) {
  const t = useTexts();
  const version = useAppSelector((state) => deviceManifestVersionSelector(state, { deviceId }));
  const hasNewUpdate = useAppSelector((state) => hasNewUpdateSelector(state, { deviceId }));
  // A running update takes precedence: even if a new version is known, the row then says that the
  // firmware is updating. With neither, the description is undefined and its colour has no effect.
  const updateProps: Partial<ListItemProps> = isUpdating
    ? { description: t('firmwareUpdating'), descriptionColor: 'textDestructiveSecondary' }
    : { description: hasNewUpdate ? t('updateAvailable') : undefined, descriptionColor: 'textAccent' };
  const styles = useStyles();
  // With large texts the version is below the title.
  const isLarge = useHasLargeTexts();
  // Until a version is known, nothing is shown on the right. With large texts the style is
  // `false`, which React Native ignores, so the width limit doesn't apply below the title.
  const versionText = version && (
    <Typography variant="footnote" color="textSecondary" style={!isLarge && styles.version}>
      {t('version', { version })}
    </Typography>
  );
  return (
    <Row
      {...rest}
      {...updateProps}
      title={t('firmware')}
      rightComponent={versionText}
      hasControls={false}
      hasArrow={true}
    />
  );
}

/**
 * The veil is rendered after the item, so it lies on top of it. It dims the whole row, including
 * the control on the right, and catches touches before they reach the row. The border and padding
 * are set after `props`, so a caller can't turn them back on.
 */
function Row(props: ListItemProps) {
  const styles = useStyles();
  return (
    <View>
      <ListItem {...props} hasBorder={false} hasPadding={false} />
      {props.disabled && <View style={styles.veil} />}
    </View>
  );
}

/**
 * The veil has the card's colour at an opacity of 0.7, so 30% of the row's own colours remain
 * visible.
 */
const useStyles = makeStyles(({ colors }) => ({
  // Limits the width of the version. Long texts wrap to two lines, so that no word of the title beside them is split.
  version: { flexShrink: 1, maxWidth: '35%', textAlign: 'right' },
  veil: { ...StyleSheet.absoluteFill, backgroundColor: colors.surfacePrimaryCard, opacity: 0.7 },
}));
