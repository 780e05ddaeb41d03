import { useFocusEffect } from '@react-navigation/native';
import { type ComponentRef, useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { type TextInput, View } from 'react-native';
import { FormInput, firstNameInputProps, lastNameInputProps, PasswordInput } from '@/account/forms/FormInput';
import { getNextFieldProps } from '@/account/forms/getNextFieldProps';
import { USER_FIRST_NAME_MAX_LENGTH, USER_LAST_NAME_MAX_LENGTH, userSchema } from '@/account/forms/schemas';
import { useFormPromiseError } from '@/account/forms/useFormPromiseError';
import { LinkLine } from '@/account/LinkLine';
import { MainButton } from '@/account/MainButton';
import { useAuth } from '@/account/routing/useAuth';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logEvent } from '@/platform/analytics';
import { hideKeyboard } from '@/platform/keyboard/hideKeyboard';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { usePromise } from '@/state/hooks/usePromise';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { emailInputProps } from '@/ui/shared/forms/emailInputProps';
import { useForm } from '@/ui/shared/forms/useForm';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

type Field = ComponentRef<typeof TextInput>;

const fieldErrorMapping = { 'auth/email-already-in-use': 'email' } as const;

export function SignUp() {
  const { t } = useTranslation('screens', { keyPrefix: 'signUp' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const { createUserWithEmailAndPassword } = useSliceActions('Auth');
  const { handlePostAuth } = useAuth({ screen: SCREENS.SIGN_UP });
  const request = useAppSelector((state) => state.Auth.createUserWithEmailAndPasswordState);
  const { loading, data, error } = usePromise(request);
  const isBusy = loading || Boolean(data);
  const form = useForm(userSchema, { firstName: '', lastName: '', email: '', password: '' });
  const general = useFormPromiseError({ methods: form, error, fieldErrorMapping });
  const lastName = useRef<Field>(null);
  const email = useRef<Field>(null);
  const password = useRef<Field>(null);

  // Opens the next screen after the sign-up. If the new user comes back to this screen, opens the next one again.
  useFocusEffect(
    useCallback(() => {
      if (data) handlePostAuth();
    }, [data, handlePostAuth]),
  );

  const reportFailure = useEffectEvent(() => {
    if (!error) return;
    logEvent('user.account.sign_up_failed', { error_message: error.message, error_code: error.code });
  });
  useEffect(() => {
    if (!loading) reportFailure();
  }, [loading]);

  const submit = () =>
    form.submit((account) => {
      if (isBusy) return;
      hideKeyboard();
      createUserWithEmailAndPassword(account);
    });

  return (
    <ViewWrapper
      // No back button after an account was deleted: there is no previous screen.
      navBar={
        <NavBar leftComponent={navigation.canGoBack() ? 'backButton' : undefined} hasBorderBottom={false} />
      }
      titleWrapperHeight={96}
      title={{ label: t('title') }}
      error={general?.message}
      errorColor="textDestructionPrimary"
      footer={[
        <MainButton key="signUp" isLoading={isBusy} disabled={!form.isValid || isBusy} onPress={submit}>
          {t(isBusy ? 'signingUp' : 'signUp')}
        </MainButton>,
        <LinkLine key="logIn" t={t} i18nKey="logIn" onPress={() => navigation.navigate(SCREENS.SIGN_IN)} />,
      ]}
    >
      <View role="form" style={styles.form}>
        <FormInput
          form={form}
          name="firstName"
          placeholder={t('firstName')}
          {...firstNameInputProps}
          maxLength={USER_FIRST_NAME_MAX_LENGTH}
          {...getNextFieldProps(lastName)}
        />
        <FormInput
          ref={lastName}
          form={form}
          name="lastName"
          placeholder={t('lastName')}
          {...lastNameInputProps}
          maxLength={USER_LAST_NAME_MAX_LENGTH}
          {...getNextFieldProps(email)}
        />
        <FormInput
          ref={email}
          {...emailInputProps}
          form={form}
          name="email"
          placeholder={t('email')}
          {...getNextFieldProps(password)}
        />
        <PasswordInput
          ref={password}
          isNew={true}
          form={form}
          name="password"
          placeholder={t('password')}
          caption={t('invalidPassword')}
          returnKeyType="go"
          onSubmitEditing={submit}
        />
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ form: { gap: spacing.s } }));
