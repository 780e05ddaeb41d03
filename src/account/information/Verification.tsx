import { StackActions } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { PasswordInput } from '@/account/forms/FormInput';
import { MainButton } from '@/account/MainButton';
import { getAuthProviderInfo } from '@/cloud/signedInUser/authProviders';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { useSlice } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { usePromise } from '@/state/hooks/usePromise';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { ConfirmedSignInParams } from './useRecentSignIn';

interface Props {
  /** Detail of the account that the user wants to change. */
  route: { params: { origin: 'email' | 'password' } };
}

/** Asks users to sign in again before they change their address or password. */
export function Verification({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'verification' });
  const translateError = useErrorTranslation();
  const navigation = useAppNavigation();
  const styles = useStyles();
  const { sliceState, sliceActions } = useSlice('Auth');
  const { reauthenticate } = sliceActions;
  const { email = '', authMethod } = sliceState.user;
  const isSocial = getAuthProviderInfo(sliceState.user).isLoggedInWithSocialAuth;
  const { loading, data, error } = usePromise(sliceState.reauthenticateState);
  const [password, setPassword] = useState('');

  useEffect(() => {
    if (authMethod === 'google' || authMethod === 'apple') reauthenticate({ method: authMethod });
  }, [authMethod, reauthenticate]);

  useContinueWhenFocused(Boolean(data), () => {
    const form = route.params.origin === 'email' ? SCREENS.UPDATE_EMAIL : SCREENS.UPDATE_PASSWORD;
    const params: ConfirmedSignInParams = { confirmedAt: Date.now() };
    // Return to the form that opened this screen. If the form isn't open, it replaces this screen, so that "Back" leads
    // to the account.
    navigation.dispatch(StackActions.popTo(form, params, { merge: true }));
  });
  // Close this screen if the sign-in with Google or Apple fails: it is empty, and the screen below shows the error.
  useContinueWhenFocused(Boolean(error) && isSocial, navigation.goBack);

  const form = {
    values: { password },
    getError: () => translateError(error),
    setValue: (_: 'password', text: string) => setPassword(text),
  };
  function confirm() {
    if (password && !loading) reauthenticate({ method: 'email', credentials: { email, password } });
  }

  const navBar = <NavBar title={t('title')} leftComponent="backButton" />;
  if (isSocial) return <ViewWrapper navBar={navBar} />;

  return (
    <ViewWrapper
      navBar={navBar}
      footer={[
        <MainButton key="confirm" isLoading={loading} disabled={!password} onPress={confirm}>
          {t('confirm')}
        </MainButton>,
      ]}
    >
      <View style={styles.content}>
        <Typography variant="subhead1" color="neutral">
          {t('subTitle')}
        </Typography>
        <PasswordInput form={form} name="password" placeholder={t('password')} onSubmitEditing={confirm} />
        <Typography
          variant="callout"
          color="textSecondary"
          onPress={() => navigation.navigate(SCREENS.FORGOT_PASSWORD, { email })}
          style={styles.link}
        >
          {t('forgotPassword')}
        </Typography>
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  content: { gap: spacing.sm, paddingTop: spacing.sm },
  link: { alignSelf: 'flex-start', textDecorationLine: 'underline' },
}));
