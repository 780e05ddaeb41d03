/*
 * Renders a Wi-Fi network as a list row with its name, a status sign and a signal icon. NetworkRow
 * derives both icons from the network through shared helpers, and builds on NetworkListRow, which
 * holds the common look of such rows.
 */
import { View } from 'react-native';
import type { ScannedNetwork } from '@/state/bluetooth/types';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem, type DeprecatedListItemProps } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getNetworkStatus, getWifiIcon } from './networks';
import { SecuredNetworkLabel } from './SecuredNetworkLabel';

const ICON_SIZE = 24;

/**
 * The props are spread last, so a caller can override these defaults.
 */
export const NetworkListRow = (props: DeprecatedListItemProps) => (
  <DeprecatedListItem titleVariant="subhead1" titleTextTransform="none" hasTopBorder={true} {...props} />
);

interface NetworkRowProps {
  network: Partial<Pick<ScannedNetwork, 'ssid' | 'auth' | 'rssi'>>;
  isJoining?: boolean;
  onPress?: () => void;
}

export function NetworkRow({ network, isJoining = false, onPress }: NetworkRowProps) {
  const { primary } = useTheme().colors;
  const styles = useStyles();
  const status = getNetworkStatus(network);
  // The empty view keeps the signal icon on the right. As the only child of a row with
  // space-between, that icon would move to the left.
  const sign = status ? <DeprecatedIcon {...status} size={ICON_SIZE} /> : <View />;
  // Only a lock sign gets the label around it. While joining, a spinner replaces the signal icon.
  return (
    <NetworkListRow
      title={network.ssid}
      actionElement={
        <View style={styles.icons}>
          {status?.name === 'lock' ? <SecuredNetworkLabel>{sign}</SecuredNetworkLabel> : sign}
          {isJoining ? (
            <Spinner size="small" color={primary} />
          ) : (
            <DeprecatedIcon name={getWifiIcon(network.rssi)} size={ICON_SIZE} color="primary" />
          )}
        </View>
      }
      onPress={onPress}
    />
  );
}

/**
 * Two icons of 24 take up 48 of the 55, which leaves a gap of 7.
 */
const useStyles = makeStyles(() => ({
  icons: { width: 55, flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
}));
