/*
 * Provides what a hub's card shows below its probes: a tile that starts the set-up of accessories,
 * or two buttons that start a cook. Both read the model number from the store and pass it on with
 * the hub's id when they navigate. The cook buttons give way to a text while the hub's firmware is
 * updating. getConnectionFlags adds the state of the connections to the click events of the cook
 * buttons and of the card itself.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { openCookSetUp } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ApplianceStatusEnum, useDeviceStatus } from './useDeviceStatus';

/** Returns whether the hub is connected over Bluetooth and over Wi-Fi, for analytics. */
export function getConnectionFlags(deviceId: string) {
  // Read from the store at the moment of the call and not through a hook, so that a component that
  // logs these flags doesn't re-render when they change. For an unknown device both are undefined.
  const { is_bt_connected, is_wifi_connected } = deviceSelector(getStore().getState(), { deviceId }) ?? {};
  return { is_bt_connected, is_wifi_connected };
}

interface Props {
  deviceId: string;
}

/** Offers to add probes to a hub that has none. */
export function AddProbes({ deviceId }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerApplianceCard' });
  const { navigate } = useAppNavigation();
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const styles = useStyles();
  const open = () =>
    navigate(SCREENS.ONBOARDING_MODAL, {
      screen: SCREENS.ACCESSORY_SETUP,
      params: {
        deviceId,
        popToTop: true,
        analytics: { screen_context: modelNumber, screen_content_id: modelNumber },
      },
    });
  return (
    <PressableOpacity onPress={open} style={styles.addProbes}>
      <Icon name="addCircle" size={32} color="surfaceNeutral" />
      <Typography variant="title2" color="textSecondary" textAlign="center">
        {t('addProbes')}
      </Typography>
    </PressableOpacity>
  );
}

/**
 * Buttons to set up a cook with a probe that isn't in use. If the hub is disconnected, it receives the cook when it is
 * back online.
 */
export function SetUpCookButtons({ deviceId, isConnected }: Props & { isConnected: boolean }) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerApplianceCard' });
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const styles = useStyles();
  const isUpdating = useDeviceStatus({ deviceId }) === ApplianceStatusEnum.FirmwareUpdating;
  // Returns only after the hooks above, because React needs the same hooks in each render, and
  // this status can change while the card is mounted.
  if (isUpdating) {
    return (
      <Typography variant="body" mode="medium" color="textSecondary">
        {t('components:applianceCard.firmwareUpdating')}
      </Typography>
    );
  }

  // Both buttons share this function. Their kind is logged as the content and also selects the
  // page: "manual" opens the manual one, "presets" the presets.
  const setUp = (kind: 'manual' | 'presets') => {
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.appliance_card_setup_cook,
      component_content: kind,
      feature_code: 'cook_control',
      extra_attributes: getConnectionFlags(deviceId),
    });
    openCookSetUp(kind === 'manual' ? SCREENS.THERMOMETER_MANUAL : SCREENS.PRESETS, {
      deviceId,
      analytics: { model_number: modelNumber },
    });
  };
  // The connection changes only the label, from setting up to planning. The buttons do the same in
  // both cases.
  return (
    <View style={styles.setUp}>
      <Typography variant="body" mode="medium">
        {t(isConnected ? 'setupCook' : 'planACook')}
      </Typography>
      <View style={styles.buttons}>
        <Button variant="tertiaryCardPrimary" style={styles.button} onPress={() => setUp('manual')}>
          {t('manual')}
        </Button>
        <Button variant="tertiaryCardAccent" style={styles.button} onPress={() => setUp('presets')}>
          {t('presets')}
        </Button>
      </View>
    </View>
  );
}

/**
 * If the label and the buttons don't fit in one row, the buttons wrap below it and grow to fill
 * the row. The limit of 100% keeps their group within the card, so that long button texts wrap
 * there too.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  addProbes: {
    minHeight: 106,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfaceSecondaryCard,
  },
  setUp: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.s },
  buttons: { flexGrow: 1, maxWidth: '100%', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.s },
  button: { flexGrow: 1 },
}));
