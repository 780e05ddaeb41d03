/*
 * Lists a hub's probes with the state of their connection, and offers a button that refreshes the
 * readings. The page itself only reads the addresses. `SignalRow` then takes its text, icon and
 * color from `useSignal`, so that each row follows its own probe in the store. Pressing a row
 * opens the drawer with the probe's actions.
 */
import { View } from 'react-native';
import { getSignalLevel, rssiSignalLevels } from '@/base/catalogue/probeSignal';
import { getBatteryIcon } from '@/base/catalogue/probes';
import { useProbeConnection } from '@/devices/probes/useProbeConnection';
import { useProbeRefresh } from '@/devices/probes/useProbeRefresh';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import {
  probeBatteryLevelSelector,
  probeIsActiveSelector,
  probeSelector,
} from '@/state/device/probeSelectors';
import { isConnectedSelector } from '@/state/device/reachability';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { SettingsProps } from '../settings/SettingsPage';
import { ProbeRow } from './ProbeRow';
import { useProbeAddresses } from './useProbeAddresses';

/** Shows the signal strength of a hub's probes. */
export function ProbeConnectivity({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'probeConnectivity' });
  const addresses = useProbeAddresses(deviceId);
  const isHubConnected = useAppSelector((state) => isConnectedSelector(state, { deviceId }));
  // Is false for an empty list too, so the refresh button is disabled if the hub has no probes or
  // none of them is active.
  const hasActiveProbe = useAppSelector((state) =>
    addresses.some((probeAddress) => probeIsActiveSelector(state, { probeAddress })),
  );
  const { isRefreshing, refresh } = useProbeRefresh(deviceId);
  useCloseScreenWithAppliance(deviceId);
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      footer={[
        {
          children: t(isRefreshing ? 'refreshing' : 'refresh'),
          variant: 'text',
          color: 'neutral',
          loading: isRefreshing,
          disabled: isRefreshing || !isHubConnected || !hasActiveProbe,
          onPress: refresh,
        },
      ]}
    >
      {addresses.map((address) => (
        <SignalRow key={address} deviceId={deviceId} address={address} />
      ))}
    </ViewWrapper>
  );
}

/**
 * What a row shows about its probe. Without a `key`, no signal is shown at all, even though a
 * color is still set.
 */
interface Signal {
  /**
   * Name of a text below `probeConnectivity` in the translations.
   */
  key?: string;
  icon?: AnyIconName;
  color: ColorName;
}

/**
 * Picks the first case that applies: disconnected, charging, then signal strength. The order
 * matters, because a probe can still have an old reading in the store. A docked probe with an RSSI
 * of -90 is shown as charging, not as weak.
 */
function useSignal(deviceId: string, probeAddress: string): Signal {
  const { isConnected, isCharging } = useProbeConnection(deviceId, probeAddress);
  const rssi = useAppSelector((state) => probeSelector(state, { probeAddress })?.rssi);
  const batteryLevel = useAppSelector((state) => probeBatteryLevelSelector(state, { probeAddress }));
  if (!isConnected) return { key: 'disconnected', icon: 'signalDisconnected', color: 'surfaceNeutral' };
  if (isCharging) {
    const { name } = getBatteryIcon({ batteryLevel, charging: true });
    return { key: 'charging', icon: name, color: 'textPrimary' };
  }
  // Compares with `undefined` instead of testing for a falsy value, because 0 is a number that can
  // be rated too. Without a reading, key and icon stay undefined and the color falls back to
  // "text".
  const level = rssi === undefined ? undefined : rssiSignalLevels[getSignalLevel(rssi).level];
  return { key: level?.key, icon: level?.icon, color: level?.listColor ?? 'text' };
}

interface SignalRowProps {
  deviceId: string;
  address: string;
}

function SignalRow({ deviceId, address }: SignalRowProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'probeConnectivity' });
  const styles = useStyles();
  const { key, icon, color } = useSignal(deviceId, address);
  // `initialView` tells the drawer that it was opened from this page. The management page opens
  // the same drawer without it.
  const openActions = () =>
    modalPortal.show('ProbeActionsDrawer', {
      deviceId,
      probeAddress: address,
      initialView: 'ProbeConnectivity',
    });
  // Whether the signal is shown below the name. With large texts, it doesn't fit next to it.
  const isStacked = useHasLargeTexts();
  // Becomes undefined if there is no key, so the row then consists of the probe's name alone.
  const signal = key && (
    <View style={styles.signal}>
      <Typography variant="subhead1" color={color} style={commonStyles.shrinks}>
        {t(key)}
      </Typography>
      <DeprecatedIcon name={icon} size={24} color={color} />
    </View>
  );
  // The same element goes to one of two places: to the end of the row normally, or below the name
  // if `isStacked`. The two conditions must stay opposite, or the signal would appear twice or not
  // at all.
  return (
    <ProbeRow
      address={address}
      role="button"
      hasArrow={true}
      actionElement={!isStacked && signal}
      onPress={openActions}
    >
      {isStacked && signal}
    </ProbeRow>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  signal: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
}));
