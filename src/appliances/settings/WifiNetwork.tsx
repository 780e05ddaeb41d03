/*
 * Shows the network that an appliance uses and leads to the choice of another one. The footer has
 * one button, which depends on the Bluetooth connection: without it the button starts a
 * reconnection, and with it the button opens the network selection. The connection is read from
 * the store, so the button changes by itself when the appliance connects.
 */
import { DeviceModelCategoryMap, SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { ReconnectSuccessConfig, useReconnect } from '@/devices/bluetooth/useReconnect';
import { NetworkRow } from '@/devices/networks/NetworkRow';
import { useTranslation } from '@/i18n/useTranslation';
import { onboardingNavigateTo } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceNetworkSelector, isBtConnectedSelector, modelNumberSelector } from '@/state/device/selectors';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { SettingsProps } from './SettingsPage';

/** Shows the Wi-Fi network of an appliance. Changing it requires Bluetooth. */
export function WifiNetwork({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'wifiNetwork' });
  // A function and not a value, so the callback below learns whether the screen is focused at the
  // moment of the failure, not at the last render.
  const { isFocused } = useAppNavigation();
  const { connect } = useSliceActions('Device');
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const network = useAppSelector((state) => deviceNetworkSelector(state, { deviceId }));
  const isOnBluetooth = useAppSelector((state) => !!isBtConnectedSelector(state, { deviceId }));
  // Reconnects over Bluetooth only, because a connection by Wi-Fi wouldn't make the change of
  // network possible.
  const { isReconnecting, startManualReconnect } = useReconnect({
    deviceId,
    reconnectSuccessConfig: ReconnectSuccessConfig.BLE_ONLY,
    onReconnectFailCallback() {
      // The appliance may have to be paired again. Don't open the pairing if the user has left this screen.
      if (isFocused()) connect({ deviceId, modelNumber, connectToBtOnly: true, isReconnect: true });
    },
  });
  const styles = useStyles();
  useCloseScreenWithAppliance(deviceId);

  // Opens the onboarding at the network selection, with flags that mark it as a change for an
  // existing appliance. A model that isn't in the category map is treated as a smart cooker.
  const changeNetwork = () =>
    onboardingNavigateTo({
      route: SCREENS.SELECT_WIFI,
      params: {
        deviceId,
        deviceCategory: DeviceModelCategoryMap[modelNumber] ?? SMART_COOKER_CATEGORY,
        isReconnect: true,
        isChangeNetwork: true,
        analytics: {},
      },
    });

  // The button is disabled while reconnecting, so a second press can't start another attempt. The
  // hint about Bluetooth disappears once it is connected. Without a known `ssid` the caption stays
  // and the network row is left out.
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" />}
      successMessage={isOnBluetooth ? undefined : t('footNote')}
      errorPosition="bottom"
      footer={[
        isOnBluetooth
          ? { children: t('changeWifiButton'), onPress: changeNetwork }
          : {
              children: t('connectBtButton'),
              loading: isReconnecting,
              disabled: isReconnecting,
              onPress: startManualReconnect,
            },
      ]}
    >
      <Typography variant="subhead1" color="neutral" style={styles.caption}>
        {t('subTitle')}
      </Typography>
      {network?.ssid ? <NetworkRow network={network} /> : null}
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ caption: { paddingVertical: spacing.s } }));
