/*
 * Renders the brief success view that the pairing step switches to for appliances other than
 * ovens, once pairing has ended without an error. It holds no state and starts nothing itself:
 * BluetoothPairing decides when it appears, and useScreenContent supplies the progress and picture
 * for the category. One translated status text feeds both the visible row and SpokenStatus, so
 * what is read and what is heard stay the same.
 */
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { Typography } from '@/ui/design/theme/Typography';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';
import { usePairingStyles } from './styles';

interface Props {
  deviceName: string;
  deviceCategory: string;
  isWifiRequired: boolean;
  isReconnect?: boolean;
  connectToBtOnly?: boolean;
}

/** Confirms for a moment that a cooker or a hub is paired. */
export function BluetoothConnected(props: Props) {
  const { deviceName, deviceCategory, isWifiRequired, isReconnect, connectToBtOnly } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'bluetoothConnected' });
  const styles = usePairingStyles();
  const { progress, illustration } = useScreenContent({
    screenLocation: SCREENS.BLUETOOTH_CONNECTED,
    deviceCategory,
    isReconnect,
  });
  // Registration is claimed only if no Wi-Fi is required, because an appliance that needs Wi-Fi is
  // registered later, when it joins a network. With the name Pot, a cooker that needs Wi-Fi gives
  // "Pot is paired." and a hub that doesn't gives "Pot is registered."
  const status = t(isWifiRequired ? 'devicePaired' : 'deviceRegistered', { deviceName });
  return (
    <ViewWrapper
      navBar={<SetupStepNavBar progress={progress} hasSteps={connectToBtOnly} />}
      title={{ label: t('title') }}
    >
      {deviceCategory === SMART_THERMOMETER_CATEGORY && (
        <Typography variant="subhead1" color="neutral" style={styles.text}>
          {t('subTitle', { context: DeviceCategoryShortCodeMap[deviceCategory] })}
        </Typography>
      )}
      <SpokenStatus text={status} style={styles.status}>
        <DeprecatedListItem
          description={status}
          numberOfLines={2}
          actionElement={<DeprecatedIcon name="check" size={24} color="primary" />}
        />
      </SpokenStatus>
      {illustration && <DeprecatedIllustration name={illustration} />}
    </ViewWrapper>
  );
}
