/*
 * Tells the user that a request for access to an appliance has been sent, and offers one way out
 * of the set-up. Two variants are joined by `withOvenScreen` at the end, the oven's first and the
 * one for cookers and hubs second. The oven variant resets the whole navigation state itself when
 * its button is pressed. The other variant reports the set-up as failed through an action of the
 * `Bluetooth` slice and makes no navigation call of its own.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { Button } from '@/ui/design/controls/Button';
import { Illustration } from '@/ui/design/controls/Illustration';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import type { OnboardingStepProps } from '../params';
import { withOvenScreen } from '../steps/withOvenScreen';

function CookerOrHubRequestDeviceAccess({ route }: OnboardingStepProps) {
  // `route.params` can be missing, in which case `deviceId` is undefined and is passed on like
  // that when the page is closed.
  const { deviceId } = route.params ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'requestDeviceAccess' });
  const navigation = useAppNavigation();
  const { onboardingFailed } = useSliceActions('Bluetooth');
  const styles = useStyles();
  return (
    <ViewWrapper
      navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}
      title={{ label: t('legacyTitle') }}
      footer={[
        {
          children: t('close'),
          variant: 'text',
          color: 'neutral',
          // The `navigation` object travels in the payload because this component doesn't
          // navigate. Leave it in, or whatever handles the action has no navigation object of this
          // screen to work with.
          onPress: () => onboardingFailed({ navigation, deviceId }),
        },
      ]}
    >
      <Typography variant="subhead1" color="neutral" style={styles.text}>
        {t('legacySubTitle')}
      </Typography>
      <DeprecatedIllustration name="illustration3" size="xLarge" />
    </ViewWrapper>
  );
}

/**
 * Uses the same translation prefix as the other variant, but the keys without `legacy`. A change
 * to the wording of one variant therefore doesn't reach the other.
 */
function OvenRequestDeviceAccess() {
  const { t } = useTranslation('screens', { keyPrefix: 'requestDeviceAccess' });
  const styles = useStyles();
  // Opens the Home tab, because the set-up is over. If there is no Home tab, the first tab opens.
  const goHome = () =>
    resetRoot({
      index: 0,
      routes: [
        { name: SCREENS.MAIN, params: { screen: SCREENS.HOME, params: { screen: SCREENS.HOME_MAIN } } },
      ],
    });
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main>
        <OnboardingLayout.Header header={t('title')} headerColor="textAccent" subheader={t('subTitle')} />
      </OnboardingLayout.Main>
      <View style={styles.picture}>
        <Illustration name="sentSuccess" />
      </View>
      <OnboardingLayout.Footer>
        <Button variant="transparent" onPress={goHome}>
          {t('button')}
        </Button>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}

/**
 * Shared by both variants: `text` belongs to the cooker and hub page, `picture` to the oven page.
 */
const useStyles = makeStyles(({ spacing }) => ({
  text: { marginBottom: spacing.m },
  picture: { alignItems: 'center' },
}));

/**
 * Confirms that the owner of an appliance was asked to share it. Once they agree, the app opens Cook Control
 * automatically.
 */
export const RequestDeviceAccess = withOvenScreen(OvenRequestDeviceAccess, CookerOrHubRequestDeviceAccess);
