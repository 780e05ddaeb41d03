/*
 * Builds the details page of an oven as a column of cards, one for each section that the user's
 * role may read. Rows come from the shared section list, filtered by what applies to the
 * appliance, and a pressed row is looked up by its key in a table of actions. Most actions open a
 * screen, while removing and resetting set a state that opens one of the two confirmation modals
 * next to the page.
 */
import { useState } from 'react';
import { View } from 'react-native';
import {
  type ApplianceDetailsListEnum,
  applianceControlOptions,
  ApplianceDetailsListEnum as Row,
} from '@/devices/sharing/applianceDetails';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import { DetailsPage } from '../DetailsPage';
import {
  type ApplianceDetailsProps,
  type PressedRow,
  useApplianceDetails,
  useStringParams,
} from '../useApplianceDetails';
import { useShares } from '../useShares';
import { ApplianceDetailsListItem } from './ApplianceDetailsListItem';
import { RemoveModal, ResetModal } from './LeaveModals';
import { ShareUserList } from './ShareUserList';

export function ApplianceDetails({ route }: ApplianceDetailsProps) {
  const { deviceId, popToTop } = route.params;
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetails' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const details = useApplianceDetails(route.params);
  const { appliance } = details;
  // No update prompt is passed here, unlike on the page for hubs and cookers.
  const { sharedDevices, ownerEmail, share, handleSharedUserPress } = useShares(deviceId);
  const stringParams = useStringParams(deviceId, appliance, ownerEmail);
  // One state serves both modals, so they can't be open together. Undefined means that neither is.
  const [confirmation, setConfirmation] = useState<'remove' | 'reset'>();
  const close = () => setConfirmation(undefined);
  useFeatureCompatibility();

  // Returns a handler, so that building the table below doesn't navigate.
  const open = (screen: ScreenName) => () => navigation.navigate(screen, { deviceId });
  // Partial, because rows that just show a fact have no action.
  const presses: Partial<Record<ApplianceDetailsListEnum, () => void>> = {
    [Row.Name]: open(SCREENS.UPDATE_APPLIANCE),
    [Row.Wifi]: open(SCREENS.WIFI_NETWORK),
    [Row.DisplayBrightness]: open(SCREENS.BRIGHTNESS_SETTINGS),
    [Row.SoundAndVibration]: open(SCREENS.SOUND_SETTINGS),
    [Row.ClockAndTemp]: open(SCREENS.CLOCK_TEMP_SETTINGS),
    // On this page the version row itself leads to the firmware update. The click is logged before
    // the app leaves the screen.
    [Row.FirmwareVersion]() {
      logClick(SCREENS.APPLIANCE_DETAILS, {
        component_name: 'manage_appliance_firmware_version_button',
        component_content_id: deviceId,
        model_number: appliance.modelNumber,
        feature_code: 'manage_appliance',
      });
      // Hands on popToTop from this page's own parameters, which the other screens don't receive.
      navigation.navigate(SCREENS.FIRMWARE_UPDATE_FROM_MORE, { deviceId, popToTop });
    },
    [Row.ShareAppliance]: share,
    [Row.SharedBy]: details.removeSharedAppliance,
    [Row.RemoveAppliance]: details.removeSharedAppliance,
    // These two rows just ask for confirmation. The modals get the device ID and do the rest, and
    // the reset modal also receives details.resetError, so that a failed reset can be shown there.
    [Row.RemoveFromMyAccount]: () => setConfirmation('remove'),
    [Row.FactoryReset]: () => setConfirmation('reset'),
  };
  // Does nothing for a row that has no entry in the table.
  const press = ({ key }: PressedRow) => presses[key]?.();

  // The modals are siblings of the page and stay mounted; isOpen alone decides whether they show.
  // Inside a card, an item of type 'component' becomes one row per shared device and draws nothing
  // when there are none.
  return (
    <>
      <DetailsPage deviceId={deviceId} details={details}>
        <View style={styles.cards}>
          {applianceControlOptions
            .filter(({ key }) => details.canRead(key))
            .map(({ key, data }) => (
              <View key={key} style={styles.card}>
                <TitleHeader title={t(key)} />
                {data
                  .filter(details.hasRow)
                  .map((item) =>
                    item.type === 'component' ? (
                      sharedDevices.map((sharedDevice) => (
                        <ShareUserList
                          key={sharedDevice.shared_device_id}
                          {...{ sharedDevice, handleSharedUserPress }}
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
              </View>
            ))}
        </View>
      </DetailsPage>
      <RemoveModal isOpen={confirmation === 'remove'} onClose={close} deviceId={deviceId} />
      <ResetModal
        isOpen={confirmation === 'reset'}
        onClose={close}
        deviceId={deviceId}
        error={details.resetError}
      />
    </>
  );
}

/**
 * The outer padding keeps the cards off the screen's edges, and the gap separates them, so no
 * dividing lines are needed.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  cards: { gap: spacing.sm, paddingHorizontal: spacing.sm },
  card: {
    paddingHorizontal: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
  },
}));
