/*
 * Renders the dead end in which the appliance was found but can't be paired with this account.
 * withOvenView picks the oven layout or the one for cookers and hubs. Both take requestAccess from
 * useAccessRequest to ask the owner for access and showInstructions from useResetInstructions to
 * explain a reset. The oven layout offers both at once, while the other layout offers one of them,
 * depending on the error code.
 */
import { View } from 'react-native';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { APP_ERROR, type PromiseError } from '@/base/errors';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { AlertText } from '@/ui/design/controls/AlertText';
import { Button } from '@/ui/design/controls/Button';
import { Illustration } from '@/ui/design/controls/Illustration';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue, useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { Stepper } from '@/ui/shared/steps/Stepper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';
import { withOvenView } from '../steps/withOvenScreen';
import { useAccessRequest } from './useAccessRequest';
import { useResetInstructions } from './useResetInstructions';

interface Props {
  deviceId: string;
  deviceName: string;
  deviceCategory: string;
  /**
   * Only its code is read, and only for cookers and hubs. The text of the error isn't displayed;
   * the failure shown on this screen comes from the access request.
   */
  error: Partial<PromiseError>;
  isReconnect?: boolean;
}

function CookerOrHubRegistered({ deviceId, deviceName, deviceCategory, error, isReconnect }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'registeredToAnotherAccount' });
  // Called even if only a reset is needed, because hooks can't be called conditionally;
  // requestAccess then isn't attached to a button. A failed request fills failure but leaves the
  // layout as it is, so the button stays available for another try.
  const { requestAccess, isRequesting, failure } = useAccessRequest(deviceId, deviceCategory);
  const showInstructions = useResetInstructions(deviceCategory);
  const styles = useStyles();
  const { progress, illustration } = useScreenContent({
    screenLocation: SCREENS.REGISTERED_TO_ANOTHER_ACCOUNT,
    deviceCategory,
    isReconnect,
  });
  // Switches the title, main button, paragraph and picture together. NEED_FACTORY_RESET leads to
  // the reset instructions without a picture, whereas ALREADY_REGISTERED leads to the access
  // request with one. BluetoothPairing sends no other codes here.
  const needsReset = error.code === APP_ERROR.NEED_FACTORY_RESET;
  return (
    <ViewWrapper
      navBar={<SetupStepNavBar progress={progress} hasSteps={true} />}
      title={{ label: t(needsReset ? 'factoryResetTitle' : 'title'), color: 'text' }}
      error={failure}
      errorPosition="bottom"
      footer={[
        needsReset
          ? { children: t('factoryReset'), color: 'neutral', onPress: showInstructions }
          : { children: t('button'), loading: isRequesting, onPress: requestAccess },
        {
          children: t('notNow'),
          variant: 'text',
          color: 'neutral',
          onPress: () => openOnboardingStep(SCREENS.SKIP_DEVICE, {}),
        },
      ]}
    >
      <Typography variant="subhead1" color="neutral" style={styles.text}>
        {needsReset
          ? t('factoryResetSubTitle', { shortCode: DeviceCategoryShortCodeMap[deviceCategory] })
          : t('subTitle', { deviceName })}
      </Typography>
      {!needsReset && (
        <View style={styles.picture}>
          <DeprecatedIllustration name={illustration} size="medium" />
        </View>
      )}
    </ViewWrapper>
  );
}

/**
 * Shared by both layouts; ovenPicture has no vertical margin, unlike picture.
 */
const useStyles = makeStyles(({ spacing }) => ({
  text: { marginBottom: spacing.m },
  picture: { alignItems: 'center', marginVertical: spacing.m },
  ovenPicture: { alignItems: 'center' },
}));

/**
 * Ignores the error, since BluetoothPairing sends an oven that needs a reset to FactoryReset and
 * only ALREADY_REGISTERED is left for this layout. The reset is still offered as a link in the
 * footer, next to a link that goes back to try again. The two entries in components belong to
 * numbered places in the translated text, so their order has to match it. isRequesting only adds a
 * spinner to the button and isn't passed on as a disabled state.
 */
function OvenRegistered({ deviceId, deviceName, deviceCategory }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'registeredToAnotherAccount' });
  const { requestAccess, isRequesting, failure } = useAccessRequest(deviceId, deviceCategory);
  const showInstructions = useResetInstructions(deviceCategory);
  // Small by default and medium from the md breakpoint up.
  const pictureSize = useBreakpointValue<'small' | 'medium'>({ base: 'small', md: 'medium' });
  const { colors } = useTheme();
  const styles = useStyles();
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main>
        <Stepper totalSteps={3} currentStep={1} currentStepState="error" />
        <OnboardingLayout.Header
          header={t('title', { context: 'SO' })}
          subheader={t('subTitle', { context: 'SO', deviceName })}
        />
        <View style={styles.ovenPicture}>
          <Illustration name="userPosition" size={pictureSize} />
        </View>
      </OnboardingLayout.Main>
      <OnboardingLayout.Footer>
        <Typography variant="callout" color="textPrimary" textAlign="center">
          <Trans
            t={t}
            i18nKey="footer"
            context="SO"
            components={[
              <Typography key="reset" color="textAccent" onPress={showInstructions} />,
              <Typography key="retry" color="textAccent" onPress={goBack} />,
            ]}
          />
        </Typography>
        <AlertText variant="callout" color="textDestructionPrimary" textAlign="center">
          {failure}
        </AlertText>
        <Button
          variant="primary"
          onPress={requestAccess}
          rightComponent={isRequesting ? <Spinner size="small" color={colors.textPrimary} /> : undefined}
        >
          {t('button')}
        </Button>
        <SetupLaterButton deviceId={deviceId}>{t('secondaryButton')}</SetupLaterButton>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}

/**
 * Shown if the appliance belongs to another user, who can be asked to share it. Also shown for cookers and hubs that
 * only need a factory reset.
 */
export const RegisteredToAnotherAccount = withOvenView<Props>(OvenRegistered, CookerOrHubRegistered);
