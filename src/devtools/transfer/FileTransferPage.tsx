import { View } from 'react-native';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import type { PromiseError } from '@/base/errors';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceSelector, isBtConnectedSelector } from '@/state/device/selectors';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { useApplianceRequestState } from '@/state/hooks/useApplianceRequestState';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { BT_NOT_CONNECTED, FIRMWARE_UPDATE_NEEDED } from './texts';

interface Props {
  deviceId: string;
  title: string;
  /** Text for the step that is currently running. */
  status?: string;
  text: string | undefined;
  error: PromiseError | null | undefined;
  /** Shown if the appliance is connected over Bluetooth and supports file transfers. */
  button: DeprecatedButtonProps;
}

/**
 * A page for sending a file to an appliance. If necessary, it first offers to connect over Bluetooth or to update the
 * firmware.
 */
export function FileTransferPage({ deviceId, title, status, text, error, button }: Props) {
  const navigation = useAppNavigation();
  const translateError = useErrorTranslation();
  const styles = useStyles();
  const { scanForDeviceAndConnect } = useSliceActions('Bluetooth');
  const isNear = useAppSelector((state) => Boolean(isBtConnectedSelector(state, { deviceId })));
  // Whether the appliance was reset and is no longer in the account. Don't offer to connect it then: while it is
  // connected to this phone, no other user can add it.
  const isRemoved = !useAppSelector((state) => deviceSelector(state, { deviceId }));
  const connection = useApplianceRequestState(
    useAppSelector(({ Bluetooth }) => Bluetooth.scanForDeviceAndConnectState),
    deviceId,
  );
  const { isFeatureSupported } = useFeatureCompatibility();
  const takesFiles = isFeatureSupported({ feature: FeatureCompatibilityNameEnum.FileTransfer, deviceId });

  const connect: DeprecatedButtonProps = {
    children: 'Connect to Bluetooth',
    loading: connection.loading,
    disabled: connection.loading || isRemoved,
    onPress: () => scanForDeviceAndConnect({ deviceId }),
  };
  const update: DeprecatedButtonProps = {
    children: 'Update Firmware',
    onPress: () => navigation.navigate(SCREENS.FIRMWARE_UPDATE_FROM_MORE, { deviceId }),
  };
  const [shownText, shownButton] = !isNear
    ? [BT_NOT_CONNECTED, connect]
    : takesFiles
      ? [text, button]
      : [FIRMWARE_UPDATE_NEEDED, update];
  return (
    <ViewWrapper
      navBar={<NavBar title={title} leftComponent="backButton" hasBorderBottom={false} />}
      error={translateError(error ?? (isNear ? undefined : connection.error))}
      errorPosition="bottom"
      footer={[shownButton]}
    >
      <View style={styles.column}>
        <SpokenStatus text={status}>
          <Typography variant="h5" color="text" textAlign="center">
            {status}
          </Typography>
        </SpokenStatus>
        <Typography variant="body2" color="text" textAlign="center">
          {shownText}
        </Typography>
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  column: { alignItems: 'center', gap: spacing.sm, marginTop: spacing.l },
}));
