import * as z from 'zod/mini';
import { FormInput, firstNameInputProps, lastNameInputProps } from '@/account/forms/FormInput';
import {
  USER_FIRST_NAME_MAX_LENGTH,
  USER_LAST_NAME_MAX_LENGTH,
  updateNameSchema,
} from '@/account/forms/schemas';
import { useFormPromiseError } from '@/account/forms/useFormPromiseError';
import { getAuthProviderInfo } from '@/cloud/signedInUser/authProviders';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { useSlice } from '@/state/access/hooks';
import { useFormRequest } from '@/state/hooks/useFormRequest';
import { useForm } from '@/ui/shared/forms/useForm';
import { UpdateForm } from './UpdateForm';

type Names = z.input<typeof updateNameSchema>;

/** Leave out empty fields, so that those names don't change. */
const schema = z.pipe(
  z.transform((names: Names): Names => Object.fromEntries(Object.entries(names).filter(([, name]) => name))),
  updateNameSchema,
);

export function UpdateName() {
  const { t } = useTranslation('screens', { keyPrefix: 'updateName' });
  const navigation = useAppNavigation();
  const { sliceState, sliceActions } = useSlice('Auth');
  const { user } = sliceState;
  const { socialProvider } = getAuthProviderInfo(user);
  const { loading, data, error, send } = useFormRequest(sliceState.updateUserState);
  const form = useForm(schema, {});
  const formError = useFormPromiseError({ methods: form, error });

  useContinueWhenFocused(Boolean(data), navigation.goBack);

  const submit = () => form.submit((names) => send(() => sliceActions.updateUser(names)));
  return (
    <UpdateForm
      title={t('title')}
      note={socialProvider && t('socialAuthFootnote', { provider: socialProvider })}
      error={formError?.message}
      button={t('update')}
      isValid={form.isValid}
      isLoading={loading}
      onSubmit={submit}
    >
      <FormInput
        form={form}
        name="firstName"
        placeholder={user.first_name || t('firstName')}
        accessibilityLabel={t('firstName')}
        maxLength={USER_FIRST_NAME_MAX_LENGTH}
        {...firstNameInputProps}
      />
      <FormInput
        form={form}
        name="lastName"
        placeholder={user.last_name || t('lastName')}
        accessibilityLabel={t('lastName')}
        maxLength={USER_LAST_NAME_MAX_LENGTH}
        {...lastNameInputProps}
        onSubmitEditing={submit}
      />
    </UpdateForm>
  );
}
