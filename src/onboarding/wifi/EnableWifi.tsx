import { ProgressEnum } from '@/base/catalogue/onboardingContent';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import type { OnboardingStepProps } from '../params';
import { getApplianceParams } from '../steps/getApplianceParams';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { withOvenView } from '../steps/withOvenScreen';
import { useIsWifiOn } from './useWifiList';

interface EnableWifiProps {
  deviceId?: string;
  deviceCategory?: string;
  modelNumber?: string;
}

const { Success, Active } = ProgressEnum;
const progress = [Success, Active, Active];

function CookerOrHubEnableWifi({ deviceId, deviceCategory, modelNumber }: EnableWifiProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'enableWifi' });
  const styles = useStyles();
  const analytics = { model_number: modelNumber };
  return (
    <ViewWrapper
      navBar={<SetupStepNavBar progress={progress} hasSteps={true} />}
      title={{ label: t('title') }}
      footer={[
        {
          children: t('notNow'),
          variant: 'text',
          color: 'neutral',
          onPress: () =>
            openOnboardingStep(
              SCREENS.SKIP_WIFI,
              getApplianceParams({ deviceId, deviceCategory, analytics }),
            ),
        },
      ]}
    >
      <Typography variant="subhead1" color="neutral" style={styles.text}>
        <Trans t={t} i18nKey="subTitle" components={[<Typography key="name" color="textAccent" />]} />
      </Typography>
      <DeprecatedIllustration name="setupWifi" />
    </ViewWrapper>
  );
}

function OvenEnableWifi({ deviceId }: EnableWifiProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'enableWifi' });
  const styles = useStyles();
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main style={styles.main}>
        <OnboardingLayout.Header header={t('title')} subheader={t('description', { shortCode: 'SO' })} />
      </OnboardingLayout.Main>
      <OnboardingLayout.Footer>
        <SetupLaterButton deviceId={deviceId}>{t('button')}</SetupLaterButton>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  text: { marginBottom: spacing.m },
  main: { marginTop: spacing.l },
}));

/** Explains where to turn on the appliance's Wi-Fi. Replaces the list of networks while the Wi-Fi is off. */
export const EnableWifi = withOvenView(OvenEnableWifi, CookerOrHubEnableWifi);

/** Step that explains where to turn on the appliance's Wi-Fi. Once the Wi-Fi is on, the list of networks opens. */
export function WifiMode({ route: { params = {} } }: OnboardingStepProps) {
  const { deviceId = '', deviceCategory, analytics } = params;
  const { replace } = useAppNavigation();
  useContinueWhenFocused(useIsWifiOn(deviceId), () => replace(SCREENS.SELECT_WIFI, { ...params }));
  return (
    <EnableWifi deviceId={deviceId} deviceCategory={deviceCategory} modelNumber={analytics?.model_number} />
  );
}
