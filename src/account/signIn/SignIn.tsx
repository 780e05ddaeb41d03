import { type ComponentRef, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { FormInput, PasswordInput } from '@/account/forms/FormInput';
import { getNextFieldProps } from '@/account/forms/getNextFieldProps';
import { signInSchema } from '@/account/forms/schemas';
import { useFormPromiseError } from '@/account/forms/useFormPromiseError';
import { LinkLine } from '@/account/LinkLine';
import { MainButton } from '@/account/MainButton';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useBackHandler } from '@/navigation/useBackHandler';
import { hideKeyboard } from '@/platform/keyboard/hideKeyboard';
import { useRemoteConfig } from '@/platform/remoteConfig/useRemoteConfig';
import type { EmailCredentials } from '@/state/auth/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { emailInputProps } from '@/ui/shared/forms/emailInputProps';
import { useForm } from '@/ui/shared/forms/useForm';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { getDefaultFormValues } from './getDefaultFormValues';
import { SocialAuthButton } from './SocialAuthButton';
import { useSignIn } from './useSignIn';

/** Why the user was signed out, if not by their own action. */
interface SignInParams {
  isSessionLost?: boolean;
  isSignedOutElsewhere?: boolean;
}

interface SignInProps {
  route: { params?: SignInParams };
}

export function SignIn({ route }: SignInProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'signIn' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const { feature_social_auth: hasSocialAuth } = useRemoteConfig();
  const form = useForm(signInSchema, { email: '', password: '' });
  const { isLoading, isDisabled, error, handleSignIn } = useSignIn({ continuesEarlierSignIn: true });
  const general = useFormPromiseError({ methods: form, error, ignoredErrorCode: 'auth/cancelled' });
  const { isSessionLost, isSignedOutElsewhere } = route.params ?? {};
  const reason = (isSessionLost && t('sessionLost')) || (isSignedOutElsewhere && t('signedOutElsewhere'));
  const notice = (form.changeCount === 0 && reason) || undefined;
  const password = useRef<ComponentRef<typeof TextInput>>(null);
  const [hasSaved, setHasSaved] = useState(false);
  useBackHandler(true);

  const fillIn = useEffectEvent((saved: EmailCredentials) => {
    // Don't replace what the user is typing.
    if (form.changeCount > 0) return;
    form.setDefaults(saved);
    setHasSaved(saved.password !== '');
  });
  useEffect(() => {
    getDefaultFormValues().then((saved) => fillIn(saved));
  }, []);
  // Whether the user has begun to type a new password. Phones clear a masked field at the first new character, so the
  // field then contains at most one.
  const isRetypingPassword = form.changeCount > 0 && form.values.password.length < 2;
  useEffect(() => {
    if (isRetypingPassword) setHasSaved(false);
  }, [isRetypingPassword]);

  const submit = () =>
    form.submit((credentials) => {
      if (isDisabled) return;
      hideKeyboard();
      handleSignIn({ method: 'email', credentials });
    });

  return (
    <ViewWrapper
      titleWrapperHeight={96}
      title={{ label: t('title') }}
      error={general?.message ?? notice}
      errorColor={general ? 'textDestructionPrimary' : 'textPrimary'}
      footer={[
        <LinkLine key="signUp" t={t} i18nKey="signUp" onPress={() => navigation.navigate(SCREENS.SIGN_UP)} />,
      ]}
    >
      <View role="form" style={styles.form}>
        <FormInput
          {...emailInputProps}
          form={form}
          name="email"
          placeholder={t('email')}
          {...getNextFieldProps(password)}
        />
        <PasswordInput
          ref={password}
          form={form}
          name="password"
          placeholder={t('password')}
          isSaved={hasSaved}
          returnKeyType="go"
          onSubmitEditing={submit}
        />
        <Typography
          variant="callout"
          color="textSecondary"
          onPress={() => navigation.navigate(SCREENS.FORGOT_PASSWORD, { email: form.values.email })}
          style={styles.link}
        >
          {t('forgotPassword')}
        </Typography>
        <MainButton isLoading={isLoading} disabled={!form.isValid || isDisabled} onPress={submit}>
          {t(isLoading ? 'loggingIn' : 'logIn')}
        </MainButton>
      </View>
      {hasSocialAuth && (
        <View style={styles.social}>
          <Typography variant="footnote" color="textSecondary" textAlign="center">
            {t('or')}
          </Typography>
          <SocialAuthButton method="google" />
          <SocialAuthButton method="apple" />
        </View>
      )}
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  form: { gap: spacing.s },
  link: { alignSelf: 'flex-start', textDecorationLine: 'underline', marginVertical: spacing.s },
  social: { gap: spacing.sm, marginTop: spacing.sm },
}));
