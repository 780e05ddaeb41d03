import { useEffect, useEffectEvent } from 'react';
import * as z from 'zod/mini';
import { PasswordInput } from '@/account/forms/FormInput';
import { userSchema } from '@/account/forms/schemas';
import { useFormPromiseError } from '@/account/forms/useFormPromiseError';
import { getAuthProviderInfo } from '@/cloud/signedInUser/authProviders';
import { useTranslation } from '@/i18n/useTranslation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { logEvent } from '@/platform/analytics';
import { useSlice } from '@/state/access/hooks';
import { useFormRequest } from '@/state/hooks/useFormRequest';
import { Typography } from '@/ui/design/theme/Typography';
import { useForm } from '@/ui/shared/forms/useForm';
import { UpdateForm } from './UpdateForm';
import { type ConfirmedSignInParams, needsRecentSignIn, useRecentSignIn } from './useRecentSignIn';
import { useReturnToAccount } from './useReturnToAccount';

const schema = z.pick(userSchema, { password: true });

/** Changes the password. Accounts created with Google or Apple have none, so this sets their first one. */
export function UpdatePassword({ route }: { route: { params?: ConfirmedSignInParams } }) {
  const { t } = useTranslation('screens', { keyPrefix: 'updatePassword' });
  const returnToAccount = useReturnToAccount();
  const { sliceState, sliceActions } = useSlice('Auth');
  const { user } = sliceState;
  const { hasPassword, isLoggedInWithSocialAuth } = getAuthProviderInfo(user);
  const { loading, data, error, send } = useFormRequest(sliceState.updatePasswordState);
  const form = useForm(schema, { password: '' });
  const formError = useFormPromiseError({
    methods: form,
    error,
    isIgnored: (failure) => needsRecentSignIn(failure, route.params?.confirmedAt),
  });

  const finish = useEffectEvent(() => {
    logEvent('user.account.update', { type: 'password' });
    if (!hasPassword) {
      sliceActions.setUser({ authProviders: [...(user.authProviders ?? []), 'password'] });
    }
  });
  useEffect(() => {
    if (data) finish();
  }, [data]);
  useContinueWhenFocused(Boolean(data), returnToAccount);

  const submit = () => form.submit(({ password }) => send(() => sliceActions.updatePassword(password)));
  useRecentSignIn({ origin: 'password', error, confirmedAt: route.params?.confirmedAt, submit });
  const socialNote = hasPassword ? t('passwordChangeInfo') : t('passwordSetInfo');
  return (
    <UpdateForm
      title={t('title')}
      note={isLoggedInWithSocialAuth ? socialNote : undefined}
      error={formError?.message}
      button={hasPassword ? t('update') : t('save')}
      isValid={form.isValid}
      isLoading={loading}
      onSubmit={submit}
      onBack={returnToAccount}
    >
      {hasPassword && <Typography variant="headline">{t('description')}</Typography>}
      <PasswordInput
        form={form}
        name="password"
        placeholder={t('placeholder')}
        caption={t('passwordCaption')}
        isNew={true}
        onSubmitEditing={submit}
      />
    </UpdateForm>
  );
}
