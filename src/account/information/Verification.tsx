import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { PasswordInput } from '@/account/forms/FormInput';
import { getAuthProviderInfo } from '@/cloud/signedInUser/authProviders';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSlice } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { usePromise } from '@/state/hooks/usePromise';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useReturnToAccount } from './useReturnToAccount';

interface Props {
  /** What the user wants to change. */
  route: { params: { origin: 'email' | 'password' } };
}

/** Makes sure who is there before the address or the password changes. */
export function Verification({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'verification' });
  const translateError = useErrorTranslation();
  const navigation = useAppNavigation();
  const returnToAccount = useReturnToAccount();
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

  const goOn = useEffectEvent(() =>
    // The form takes this screen's place, so that every way back leads to the account.
    navigation.replace(route.params.origin === 'email' ? SCREENS.UPDATE_EMAIL : SCREENS.UPDATE_PASSWORD),
  );
  useEffect(() => {
    if (data) goOn();
  }, [data]);

  // The provider's own dialog is all there is to see; the account screen tells what went wrong.
  const giveUp = useEffectEvent(() => isSocial && returnToAccount());
  useEffect(() => {
    if (error) giveUp();
  }, [error]);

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
        <LoadingButton
          key="confirm"
          variant="primary"
          size="large"
          isLoading={loading}
          disabled={!password}
          onPress={confirm}
        >
          {t('confirm')}
        </LoadingButton>,
      ]}
    >
      <View style={styles.content}>
        <Typography variant="subheadline" color="textSecondary">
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
