/*
 * Shows a drawer with a first-name and a last-name field that share one form, and passes the
 * submitted names to the `Auth` slice. The button and the return key of the second field both run
 * `save`, so there is one path from the form to the action. Progress and errors are read from the
 * slice's `updateUserState`, not kept here.
 */
import { type ComponentRef, memo, useRef } from 'react';
import { type TextInput, View } from 'react-native';
import * as z from 'zod/mini';
import { FormInput, firstNameInputProps, lastNameInputProps } from '@/account/forms/FormInput';
import { getNextFieldProps } from '@/account/forms/getNextFieldProps';
import { userSchema } from '@/account/forms/schemas';
import { useTranslation } from '@/i18n/useTranslation';
import { useSlice } from '@/state/access/hooks';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { IconContentCard } from '@/ui/shared/cards/IconContentCard';
import { useForm } from '@/ui/shared/forms/useForm';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { ScreenMessage } from '@/ui/shared/screen/ScreenMessage';

/**
 * Takes the two name rules from the shared user schema, so a change there also changes what this
 * drawer accepts.
 */
const schema = z.pick(userSchema, { firstName: true, lastName: true });

/** Asks new users for their name if the sign-in with Apple or Google didn't supply it. */
export const SetNameDrawer = memo(function SetNameDrawer() {
  const { t } = useTranslation('portal', { keyPrefix: 'setNameDrawer' });
  const translateError = useErrorTranslation();
  const hide = useDialogHide();
  const styles = useStyles();
  const { sliceState, sliceActions } = useSlice('Auth');
  const { updateUserState } = sliceState;
  // Both names start empty, and the button stays disabled until the form is valid: with only a
  // first name entered, it can't be pressed.
  const form = useForm(schema, { firstName: '', lastName: '' });
  // Attached to the second field and given to the first one, whose next-field props need it.
  const lastName = useRef<ComponentRef<typeof TextInput>>(null);

  const save = () =>
    form.submit((names) => {
      // The names come from the form, not from the raw input: " Ann " arrives here as "Ann".
      sliceActions.updateUser(names);
      // Runs right after the dispatch, without waiting for the service to answer.
      hide();
    });

  return (
    <DrawerComponent title={t('title')} subtitle={t('subtitle')} avoidKeyboard={true}>
      <View style={styles.content}>
        <View role="form">
          <FormInput
            form={form}
            name="firstName"
            placeholder={t('firstName')}
            {...firstNameInputProps}
            {...getNextFieldProps(lastName)}
          />
          <FormInput
            ref={lastName}
            form={form}
            name="lastName"
            placeholder={t('lastName')}
            {...lastNameInputProps}
            onSubmitEditing={save}
          />
        </View>
        <IconContentCard icon="infoSquare" content={t('infoText')} />
        {updateUserState?.error && (
          <ScreenMessage
            text={translateError(updateUserState.error)}
            color="textDestructionPrimary"
            textAlign="center"
          />
        )}
        <LoadingButton
          variant="primary"
          size="large"
          isLoading={updateUserState?.loading}
          disabled={!form.isValid}
          onPress={save}
        >
          {t('save')}
        </LoadingButton>
      </View>
    </DrawerComponent>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  content: { gap: spacing.sm, paddingBottom: spacing.sm },
}));
