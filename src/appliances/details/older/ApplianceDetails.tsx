/*
 * Builds the details page of hubs and cookers from the section list in applianceControlOptions.
 * Sections are filtered by what the user's role may read, then rows by what applies to the
 * appliance, and each remaining row is drawn as a list item or as the list of shared users. The
 * hooks supply the appliance's state, the shares and the texts for the placeholders. A pressed row
 * reports back its key, which useRowActions maps to a screen, a modal or a sharing action.
 */
import { Fragment } from 'react';
import { View } from 'react-native';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { FeatureCompatibilityNameEnum as Feature } from '@/base/catalogue/features';
import { VolumeSlider } from '@/devices/settings/VolumeSlider';
import {
  type ApplianceDetailsListEnum,
  type ApplianceDetailsRow,
  ApplianceDetailsListEnum as Row,
} from '@/devices/sharing/applianceDetails';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { Header } from '@/ui/shared/screen/Header';
import { DetailsPage } from '../DetailsPage';
import {
  type ApplianceDetailsProps,
  type ApplianceDetailsState,
  type DetailsParams,
  type PressedRow,
  useApplianceDetails,
  useStringParams,
} from '../useApplianceDetails';
import { useShares } from '../useShares';
import { ApplianceDetailsListItem } from './ApplianceDetailsListItem';
import { applianceControlOptions } from './applianceControlOptions';
import { ShareUserList } from './ShareUserList';

/** The details of a hub or a cooker. */
export function ApplianceDetails({ route }: ApplianceDetailsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetails' });
  const styles = useStyles();
  const details = useApplianceDetails(route.params);
  const { appliance } = details;
  const { isFeatureSupported } = useFeatureCompatibility();
  // Hubs pass without a check; a cooker needs the DeviceSharing feature.
  const isSharingSupported =
    !smartCookerTypes.includes(appliance.modelNumber) ||
    isFeatureSupported({ feature: Feature.DeviceSharing, deviceId });
  const askForUpdate = useUpdatePrompt(deviceId);
  // The prompt is handed over just for an appliance that can't be shared yet. For others the
  // argument is undefined.
  const shares = useShares(deviceId, isSharingSupported ? undefined : askForUpdate);
  // Needs the owner's e-mail address from the shares, so useShares has to run first.
  const stringParams = useStringParams(deviceId, appliance, shares.ownerEmail);
  // Combines both results, because the row actions need removeSharedAppliance from the details and
  // share from the shares.
  const press = useRowActions(route.params, { ...details, ...shares });

  // Adds one condition to the general row check: the language row also needs its feature to be
  // supported. Other rows depend on details.hasRow alone.
  const hasRow = (row: ApplianceDetailsRow) =>
    details.hasRow(row) &&
    (row.key !== Row.LanguageSettings || isFeatureSupported({ feature: Feature.LanguageSettings, deviceId }));

  // An item of type 'component' stands for a whole list and becomes one row per shared device, so
  // with no shares it draws nothing. Other items become exactly one row.
  return (
    <DetailsPage deviceId={deviceId} details={details}>
      {applianceControlOptions
        .filter(({ key }) => details.canRead(key))
        .map(({ key, data }) => (
          <Fragment key={key}>
            <Header
              type="secondary"
              title={t(key).toUpperCase()}
              backColor="bgMain"
              disabled={!appliance.isConnected || details.isBusy}
            />
            {data
              .filter(hasRow)
              .map((item) =>
                item.type === 'component' ? (
                  shares.sharedDevices.map((sharedDevice) => (
                    <ShareUserList
                      key={sharedDevice.shared_device_id}
                      sharedDevice={sharedDevice}
                      handleSharedUserPress={shares.handleSharedUserPress}
                    />
                  ))
                ) : (
                  <ApplianceDetailsListItem
                    key={item.key}
                    {...{ item, stringParams, deviceId, details }}
                    handleItemOnPress={press}
                  />
                ),
              )}
            <View style={styles.line} />
          </Fragment>
        ))}
    </DetailsPage>
  );
}

/** Returns a function that suggests a firmware update. Cookers with older firmware can't be shared. */
function useUpdatePrompt(deviceId: string) {
  const { t } = useTranslation('portal', { keyPrefix: 'updateFirmwareModal' });
  const navigation = useAppNavigation();
  // Returns a callback, so the modal appears when the callback runs and not while the page is
  // drawn. Both buttons close the modal, and the second one also opens the firmware screen.
  return () =>
    modalPortal.show('InfoModal', {
      title: t('title'),
      description: t('description'),
      buttons: [
        { text: t('cancel'), color: 'neutral', closeOnPress: true },
        {
          text: t('update'),
          color: 'surfaceAccent',
          closeOnPress: true,
          onPress: () => navigation.navigate(SCREENS.FIRMWARE_UPDATE_FROM_MORE, { deviceId }),
        },
      ],
    });
}

/**
 * Returns the press handler that all list items of the page share. It finds the action by the
 * row's key, so the row definitions can stay plain data.
 */
function useRowActions(
  { deviceId, popToTop }: DetailsParams,
  {
    appliance,
    removeSharedAppliance,
    share,
  }: Pick<ApplianceDetailsState, 'appliance' | 'removeSharedAppliance'> & { share: () => void },
) {
  const { t } = useTranslation('portal', { keyPrefix: 'adjustVolumeModal' });
  const navigation = useAppNavigation();
  const styles = useStyles();
  // Makes a handler instead of navigating at once, as the table below is rebuilt on each render.
  // Extra parameters are added to deviceId, so { popToTop } gives { deviceId, popToTop }.
  const open = (screen: ScreenName, params?: object) => () =>
    navigation.navigate(screen, { deviceId, ...params });

  // The table is partial because many rows just show a fact. A new row that should react to a
  // press needs an entry here.
  const presses: Partial<Record<ApplianceDetailsListEnum, () => void>> = {
    [Row.Name]: open(SCREENS.UPDATE_APPLIANCE),
    [Row.ProbeManagement]: open(SCREENS.PROBE_MANAGEMENT, {
      analytics: { screen_content_id: deviceId, model_number: appliance.modelNumber },
    }),
    [Row.Wifi]: open(SCREENS.WIFI_NETWORK),
    [Row.ShareAppliance]: share,
    [Row.SharedBy]: removeSharedAppliance,
    [Row.FirmwareUpdate]: open(SCREENS.FIRMWARE_UPDATE_FROM_MORE, { popToTop }),
    [Row.WeightUnit]: open(SCREENS.WEIGHT_UNIT),
    [Row.DisplayBrightness]: open(SCREENS.BRIGHTNESS_SETTINGS),
    [Row.LanguageSettings]: open(SCREENS.LANGUAGE_SETTINGS),
    // The volume has no screen of its own; its slider is shown inside a general modal.
    [Row.Volume]: () =>
      modalPortal.show('InfoModal', {
        size: 'small',
        title: t('title'),
        children: (
          <View style={styles.centre}>
            <VolumeSlider deviceId={deviceId} />
          </View>
        ),
      }),
    // Leaving the account and resetting the appliance each open their own modal, which needs
    // nothing but the device ID.
    [Row.RemoveFromMyAccount]: () => modalPortal.show('RemoveDeviceModal', { deviceId }),
    [Row.RemoveAppliance]: removeSharedAppliance,
    [Row.FactoryReset]: () => modalPortal.show('ResetDeviceModal', { deviceId }),
  };
  // A key without an entry does nothing.
  return ({ key }: PressedRow) => presses[key]?.();
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  line: { height: 1, marginTop: spacing.sm, backgroundColor: colors.borderPrimary },
  centre: { alignItems: 'center' },
}));
