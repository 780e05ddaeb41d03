import * as z from 'zod/mini';
import { FormInput } from '@/account/forms/FormInput';
import { userSchema } from '@/account/forms/schemas';
import { useFormPromiseError } from '@/account/forms/useFormPromiseError';
import { getAuthProviderInfo } from '@/cloud/signedInUser/authProviders';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { useSlice } from '@/state/access/hooks';
import { useFormRequest } from '@/state/hooks/useFormRequest';
import { Typography } from '@/ui/design/theme/Typography';
import { emailInputProps } from '@/ui/shared/forms/emailInputProps';
import { useForm } from '@/ui/shared/forms/useForm';
import { ScreenMessage } from '@/ui/shared/screen/ScreenMessage';
import { UpdateForm } from './UpdateForm';
import { type ConfirmedSignInParams, needsRecentSignIn, useRecentSignIn } from './useRecentSignIn';
import { useReturnToAccount } from './useReturnToAccount';

const schema = z.pick(userSchema, { email: true });

interface Props {
  route: {
    params?: ConfirmedSignInParams & {
      /** "verify_email" if the user corrects the address while verifying it. */
      origin?: string;
      /** Params of the verification screen, which opens again after the change. */
      verification?: object;
    };
  };
}

export function UpdateEmail({ route: { params = {} } }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'updateEmail' });
  const navigation = useAppNavigation();
  const returnToAccount = useReturnToAccount();
  const { sliceState, sliceActions } = useSlice('Auth');
  const { updateUser, forceSendEmailVerification } = sliceActions;
  const { socialProvider } = getAuthProviderInfo(sliceState.user);
  const { loading, data, error, send } = useFormRequest(sliceState.updateUserState);
  const form = useForm(schema, { email: '' });
  const formError = useFormPromiseError({
    methods: form,
    error,
    isIgnored: (failure) => needsRecentSignIn(failure, params.confirmedAt),
  });

  const leave = () =>
    params.origin === 'verify_email'
      ? navigation.navigate(SCREENS.ONBOARDING_MODAL, {
          screen: SCREENS.VERIFY_ACCOUNT,
          params: params.verification,
        })
      : returnToAccount();

  useContinueWhenFocused(Boolean(data), () => {
    leave();
    // Send the verification mail at once, even if the last one was sent less than a minute ago: the new address needs
    // its own link.
    forceSendEmailVerification();
  });

  const submit = () => form.submit(({ email }) => send(() => updateUser({ email })));
  useRecentSignIn({ origin: 'email', error, confirmedAt: params.confirmedAt, submit });
  return (
    <UpdateForm
      title={t('title')}
      note={socialProvider && t('socialAuthFootnote', { provider: socialProvider })}
      button={t('update')}
      isValid={form.isValid}
      isLoading={loading}
      onSubmit={submit}
      onBack={leave}
    >
      <Typography variant="headline">{t('description')}</Typography>
      <FormInput
        form={form}
        name="email"
        placeholder={sliceState.user.email || t('placeholder')}
        accessibilityLabel={t('placeholder')}
        onSubmitEditing={submit}
        {...emailInputProps}
      />
      <ScreenMessage text={formError?.message} color="textDestructionPrimary" />
    </UpdateForm>
  );
}
