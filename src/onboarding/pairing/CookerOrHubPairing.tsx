/*
 * Shows the progress of pairing a cooker or a hub, from the search until BluetoothPairing replaces
 * it with a result. It only reads the flags from usePairing and derives a paragraph, a status line
 * and an icon from them. The status line goes both to the visible row and to SpokenStatus, so a
 * change of phase changes the two together.
 */
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Gif } from '@/ui/shared/gif/Gif';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { OnboardingRouteParams } from '../params';
import { hasDisplay } from '../setupDevice/nearbyAppliances';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';
import { usePairingStyles } from './styles';
import type { Pairing } from './usePairing';

type Props = Pairing &
  Pick<OnboardingRouteParams, 'isReconnect' | 'connectToBtOnly'> & { deviceCategory: string };

export function CookerOrHubPairing(props: Props) {
  const { deviceName, deviceCategory, isConnected, isRegistering, isWifiRequired } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'bluetoothPairing' });
  const context = DeviceCategoryShortCodeMap[deviceCategory];
  const { primary } = useTheme().colors;
  const styles = usePairingStyles();
  const { progress, illustration, gif } = useScreenContent({
    screenLocation: SCREENS.BLUETOOTH_PAIRING,
    deviceCategory,
    isReconnect: props.isReconnect,
  });

  // Registration has its own text for both kinds of appliance. Before that only a hub has one; a
  // cooker gets an empty string, for which no paragraph is rendered.
  const getText = () => {
    if (isRegistering) return t('registration', { shortCode: context });
    return deviceCategory === SMART_THERMOMETER_CATEGORY ? t('subTitle', { context }) : '';
  };
  // isRegistering is tested first because the appliance is still connected by then, and
  // "pairSuccess" would otherwise hide the registration phase.
  const getStatus = () => {
    if (isRegistering) return t('checkingRegistration');
    return t(isConnected ? 'pairSuccess' : 'pairing', { deviceName });
  };
  const text = getText();
  const status = getStatus();
  // The check mark means that nothing is running at this moment. A hub without required Wi-Fi
  // shows it when connected, goes back to the spinner while its registration is checked, and may
  // show it again afterwards. An appliance that requires Wi-Fi keeps the spinner even when
  // connected, as its setup goes on with the network.
  const isDone = isConnected && !isWifiRequired && !isRegistering;

  return (
    <ViewWrapper
      navBar={
        <SetupStepNavBar
          progress={progress}
          hasSteps={!props.connectToBtOnly}
          leftComponent={hasDisplay(deviceCategory) ? 'backButton' : undefined}
        />
      }
      title={{ label: t('title', { context }) }}
    >
      {text ? (
        <Typography variant="subhead1" color="neutral" style={styles.text}>
          {text}
        </Typography>
      ) : null}
      <SpokenStatus text={status} style={styles.status}>
        <DeprecatedListItem
          description={status}
          numberOfLines={2}
          actionElement={
            isDone ? (
              <DeprecatedIcon name="check" size={24} color="primary" />
            ) : (
              <Spinner size="small" color={primary} />
            )
          }
        />
      </SpokenStatus>
      {illustration && <DeprecatedIllustration name={illustration} />}
      {gif && <Gif name={gif} />}
    </ViewWrapper>
  );
}
