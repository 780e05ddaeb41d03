import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { openAccountInformation } from '@/account/information/openAccountInformation';
import { useAuth } from '@/account/routing/useAuth';
import { useNavigateTo } from '@/account/routing/useNavigateTo';
import { EMAIL_MAX_SEND_RATE_SECONDS } from '@/account/verificationMail';
import { GetProfilesDocument } from '@/cloud/graphql/documents/profiles';
import { useGraphqlClient, useQuery } from '@/cloud/graphql/hooks';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { getCurrentRoute } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { logEvent } from '@/platform/analytics';
import { useAppSelector, useSlice } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { usePromise } from '@/state/hooks/usePromise';
import { getPreviousScreen } from '@/state/screen/previousScreen';
import { lastLocationSelector } from '@/state/screen/selectors';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ProgressButton } from '@/ui/shared/progress/ProgressButton';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { checkHasProfile } from './checkHasProfile';
import { useResendDelay } from './resendDelay';

interface Props {
  /** "auth" after a sign-in or sign-up. "account" if opened from the account screen: the app then returns there. */
  route: { params?: { origin?: string } };
}

/** Asks the user to open the link in the verification mail. Continues automatically once the address is verified. */
export function VerifyAccount({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'verifyAccount' });
  const translateError = useErrorTranslation();
  const navigation = useAppNavigation();
  const styles = useStyles();
  const { handlePostSetupProfile } = useAuth({ screen: SCREENS.VERIFY_ACCOUNT });
  const { accountVerified } = useNavigateTo();
  const { sliceState, sliceActions } = useSlice('Auth');
  const { sendEmailVerification, startEmailVerifiedTimer, stopEmailVerifiedTimer } = sliceActions;
  const { user, lastEmailVerifiedTime } = sliceState;
  const { loading: isSending, error } = usePromise(sliceState.sendEmailVerificationState);
  const secondsLeft = useResendDelay(lastEmailVerifiedTime);

  useEffect(() => {
    // Don't send a second verification mail if the user has just changed the address: the change has already sent one.
    if (getPreviousScreen(SCREENS.VERIFY_ACCOUNT) !== SCREENS.UPDATE_EMAIL) sendEmailVerification();
  }, [sendEmailVerification]);

  useFocusEffect(
    useCallback(() => {
      startEmailVerifiedTimer();
      return () => void stopEmailVerifiedTimer();
    }, [startEmailVerifiedTimer, stopEmailVerifiedTimer]),
  );

  // Disable "Back" after a sign-in or sign-up.
  const lastLocation = useAppSelector(lastLocationSelector);
  useBackHandler(lastLocation === SCREENS.SIGN_IN || lastLocation === SCREENS.SIGN_UP);

  const isFromAccount = route.params?.origin === 'account';
  // Load the profiles now, so that they are known once the address is verified.
  useQuery(GetProfilesDocument, { freshness: 'current' });
  const client = useGraphqlClient();
  const openNextScreen = useEffectEvent(async () => {
    if (isFromAccount) return openAccountInformation();
    const initialRouteKey = getCurrentRoute()?.key;
    const hasProfile = await checkHasProfile(client);
    // Stay on the current screen if the user has opened another one meanwhile.
    if (getCurrentRoute()?.key !== initialRouteKey) return;
    if (hasProfile === false) accountVerified();
    // Don't ask the user to create a profile if they have one, or if the service hasn't answered. A profile can also be
    // created later.
    else await handlePostSetupProfile();
  });
  const isVerified = user.email_verified === true;
  useEffect(() => {
    if (isVerified) void openNextScreen();
  }, [isVerified]);

  useEffect(() => {
    if (!error) return;
    logEvent('user.account.verify_email_failed', { error_message: error.message, error_code: error.code });
  }, [error]);

  function verifyLater() {
    if (isFromAccount) return openAccountInformation();
    const params = { origin: route.params?.origin ?? '' };
    navigation.navigate(SCREENS.ONBOARDING_MODAL, { screen: SCREENS.VERIFY_LATER, params });
  }

  return (
    <ViewWrapper
      title={{ label: t('title'), color: 'textPrimary' }}
      error={translateError(error)}
      errorPosition="bottom"
      footer={[
        secondsLeft > 0 ? (
          <ProgressButton
            key="wait"
            progress={(EMAIL_MAX_SEND_RATE_SECONDS - secondsLeft) / EMAIL_MAX_SEND_RATE_SECONDS}
            animationDuration={1000}
            color="primary"
            secondaryColor="primary"
            disabled={true}
          >
            {t('sendAgain', { seconds: secondsLeft })}
          </ProgressButton>
        ) : (
          {
            children: isSending ? t('sending') : t('button1'),
            loading: isSending,
            onPress: () => sendEmailVerification(),
          }
        ),
        { children: t('button2'), variant: 'text', color: 'textPrimary', onPress: verifyLater },
      ]}
    >
      <View style={styles.texts}>
        {/* Hide this text after an error: it says that the mail was sent. */}
        {!error && <Typography variant="headline">{t('description', { email: user.email })}</Typography>}
        <Typography variant="headline">
          <Trans
            t={t}
            i18nKey="subDescription"
            components={[
              <Typography
                key="troubleshoot"
                color="textAccent"
                onPress={() => modalPortal.show('TroubleshootEmailDrawer')}
              />,
            ]}
          />
        </Typography>
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ texts: { gap: spacing.sm } }));
