/*
 * Requests a mail for resetting the password and then turns into a confirmation with a button for
 * sending it again. The form's values go to the `Auth` slice, whose promise state returns as
 * `loading`, `data` and `error`. The first `data` switches the page to its second view, where the
 * address field gives way to a link for help. The form lives on after that, because sending again
 * submits the same address.
 */
import { useState } from 'react';
import { View } from 'react-native';
import * as z from 'zod/mini';
import { FormInput } from '@/account/forms/FormInput';
import { userSchema } from '@/account/forms/schemas';
import { useFormPromiseError } from '@/account/forms/useFormPromiseError';
import { LinkLine } from '@/account/LinkLine';
import { MainButton } from '@/account/MainButton';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { usePromise } from '@/state/hooks/usePromise';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { emailInputProps } from '@/ui/shared/forms/emailInputProps';
import { useForm } from '@/ui/shared/forms/useForm';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { MissingMailHelp } from './MissingMailHelp';

const schema = z.pick(userSchema, { email: true });

interface ForgotPasswordProps {
  /**
   * The caller may pass an address to start with; without one the field is empty.
   */
  route: { params?: { email?: string } };
}

export function ForgotPassword({ route }: ForgotPasswordProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'forgotPassword' });
  const drawer = useTranslation('portal', { keyPrefix: 'resetPasswordTroubleshootingDrawer' });
  const styles = useStyles();
  const { sendPasswordResetEmail } = useSliceActions('Auth');
  const { loading, data, error } = usePromise(
    useAppSelector((state) => state.Auth.sendPasswordResetEmailState),
  );
  const form = useForm(schema, { email: route.params?.email ?? '' });
  const general = useFormPromiseError({ methods: form, error });
  // Nothing sets this back to false, so the confirmation stays in place while the mail is
  // requested again, even if that fails.
  const [isSent, setSent] = useState(false);
  const [isResent, setResent] = useState(false);
  // Set during rendering, so React renders again at once with the new view. The check of `isSent`
  // keeps this from repeating endlessly.
  if (data && !isSent) setSent(true);

  const instructions = isSent ? t('successInstructions', form.values) : t('instructions');
  // Passes nothing before the mail is sent, so only the confirmation is announced.
  useAnnounceMessage(isSent ? instructions : undefined);

  const submit = () =>
    form.submit((values) => {
      // The return key of the address field also ends up here, so a running request has to be
      // checked for in this place too.
      if (loading) return;
      // Holds the state before this request: false for the first mail, true for the second. The
      // note about a repeated mail therefore needs both this and new `data`.
      setResent(isSent);
      sendPasswordResetEmail(values);
    });

  const troubleshoot = () =>
    modalPortal.show('InfoDrawer', {
      title: drawer.t('title'),
      bodyComponent: <MissingMailHelp />,
      buttons: [{ children: drawer.t('close'), variant: 'tertiary', closeOnPress: true }],
    });

  return (
    <ViewWrapper
      navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}
      titleWrapperHeight={96}
      title={{ label: t(isSent ? 'successTitle' : 'title') }}
      // Hide the form's last error once the mail was sent. The error would otherwise stay: only a change of the address
      // clears it, and that field is gone by then.
      error={data ? undefined : general?.message}
      errorColor={data ? 'textPrimary' : 'textDestructionPrimary'}
      successMessage={data && isResent ? t('resent') : undefined}
      errorPosition="bottom"
      footer={[
        <MainButton key="send" isLoading={loading} disabled={!form.isValid} onPress={submit}>
          {t(isSent ? 'resendLink' : 'sendResetLink')}
        </MainButton>,
      ]}
    >
      <View style={styles.content}>
        <Typography aria-live="polite" color="textSecondary">
          {instructions}
        </Typography>
        {isSent ? (
          <LinkLine t={t} i18nKey="troubleshootMessage" onPress={troubleshoot} />
        ) : (
          <View role="form">
            <FormInput
              {...emailInputProps}
              form={form}
              name="email"
              placeholder={t('emailPlaceholder')}
              returnKeyType="send"
              onSubmitEditing={submit}
            />
          </View>
        )}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ content: { gap: spacing.sm } }));
