/*
 * Renders the view for a pairing or registration that ended in an error with no screen of its own.
 * withOvenView picks between two layouts that take the same props: one for ovens, one for cookers
 * and hubs. Both turn the error into text with useErrorTranslation and let hasFailedToRegister
 * change the heading, so that a registration problem isn't presented as a Bluetooth problem.
 * Retrying means going back, while the cooker and hub layout also drops the Bluetooth connection
 * when the user gives up.
 */
import { View } from 'react-native';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { APP_ERROR, type PromiseError } from '@/base/errors';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';

import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { OvenSetupFailedStep } from '../steps/OvenSetupStepPage';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';
import { withOvenView } from '../steps/withOvenScreen';

interface Props {
  deviceId: string;
  deviceName: string;
  deviceCategory: string;
  error: Partial<PromiseError>;
  /** Whether the appliance was found but couldn't be registered. */
  hasFailedToRegister: boolean;
  /**
   * Read only by the cooker and hub layout. OvenFailed calls goBack directly, which is also what
   * BluetoothPairing passes here.
   */
  tryAgain: () => void;
  isReconnect?: boolean;
  connectToBtOnly?: boolean;
}

function CookerOrHubFailed(props: Props) {
  const { deviceId, deviceName, deviceCategory, error, hasFailedToRegister, tryAgain } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'bluetoothFailed' });
  const getErrorText = useErrorTranslation();
  const { disconnect } = useSliceActions('Bluetooth');
  const styles = useStyles();
  const { progress, illustration } = useScreenContent({
    screenLocation: SCREENS.BLUETOOTH_FAILED,
    deviceCategory,
    isReconnect: props.isReconnect,
  });
  // A hub has no code to enter. If its pairing is refused, the user has declined the phone's request.
  const isRefused = error.code === APP_ERROR.UNAUTHENTICATED && deviceCategory === SMART_THERMOMETER_CATEGORY;
  // This choice only matters if the Bluetooth part failed, since the title below checks
  // hasFailedToRegister first. A hub with an UNAUTHENTICATED error gets "unableToPair", but a
  // cooker with the same error keeps the general title.
  const title = isRefused ? 'unableToPair' : 'title';

  // Gives up on the appliance for now. The bond is removed together with the connection, so the
  // phone doesn't stay bonded to an appliance whose setup was abandoned.
  function leave() {
    disconnect({ deviceId, removeBond: true });
    openOnboardingStep(SCREENS.SKIP_DEVICE, {});
  }

  return (
    <ViewWrapper
      navBar={<SetupStepNavBar progress={progress} hasSteps={props.connectToBtOnly} />}
      title={{ label: t(hasFailedToRegister ? 'registrationFailed' : title), color: 'error' }}
      footer={[
        { children: t('button1'), onPress: tryAgain },
        { children: t('notNow'), variant: 'text', color: 'neutral', onPress: leave },
      ]}
    >
      {!hasFailedToRegister && (
        <Typography variant="subhead1" color="neutral">
          {t('subTitle', { deviceName })}
        </Typography>
      )}
      <View style={styles.picture}>
        <DeprecatedIllustration name={illustration} size="medium" />
      </View>
      <Typography variant="subhead1" color="neutral" textAlign="center" style={styles.error}>
        {getErrorText(error)}
      </Typography>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  picture: { marginVertical: spacing.m },
  error: { marginBottom: spacing.m },
}));

/**
 * An oven has no separate title for a refused pairing: it gets the general one, and the cause
 * appears only in the subheader.
 */
function OvenFailed({ deviceId, error, hasFailedToRegister }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'bluetoothFailed' });
  const getErrorText = useErrorTranslation();
  return (
    <OvenSetupFailedStep
      step={1}
      deviceId={deviceId}
      header={t(hasFailedToRegister ? 'registrationFailed' : 'title', { context: 'SO' })}
      subheader={getErrorText(error)}
      animation="pairingFail"
      labels={{ tryAgain: t('button1'), setUpLater: t('button2') }}
      onTryAgain={goBack}
    />
  );
}

/** Explains why the appliance wasn't paired. "Try Again" returns to the search. */
export const BluetoothFailed = withOvenView<Props>(OvenFailed, CookerOrHubFailed);
