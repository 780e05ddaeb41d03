/*
 * Holds the state of a form that invites people by email to share an appliance. The fields are
 * edited by index through `changeField`, and `send` checks them all before it sends one mutation
 * per recipient. The status goes from `writing` to `sending` and then to `sent`, or back to
 * `writing` with an error text.
 */
import { useState } from 'react';
import { isValidEmail } from '@/base/email';
import { SendDeviceSharingInviteDocument } from '@/cloud/graphql/documents/sharing';
import type { SharedDevicePermission } from '@/cloud/graphql/enums';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { userEmailSelector } from '@/state/auth/selectors';
import { modelNumberSelector } from '@/state/device/selectors';
import { type EmailField, findRecipients, validateEmailField } from './inviteAddresses';

interface InviteFormOptions {
  deviceId: string;
  permission: SharedDevicePermission;
}

export function useInviteForm({ deviceId, permission }: InviteFormOptions) {
  const client = useGraphqlClient();
  const ownEmail = useAppSelector(userEmailSelector);
  const model_number = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const [fields, setFields] = useState<readonly EmailField[]>([{ text: '' }]);
  const [status, setStatus] = useState<'writing' | 'sending' | 'sent'>('writing');
  const [error, setError] = useState<string>();

  // Works on the latest list, so changes made in quick succession don't overwrite each other. An
  // index without a field changes nothing.
  const changeField = (index: number, change: (field: EmailField) => EmailField) =>
    setFields((all) => all.map((field, place) => (place === index ? change(field) : field)));

  async function send() {
    // Nothing leads back from `sent`, so a form can succeed only once.
    if (status !== 'writing') return;
    const { checked, recipients } = findRecipients(fields, ownEmail);
    // Store the result of the check before returning, so that the form shows it even if there is
    // nobody to invite.
    setFields(checked);
    if (recipients.length === 0) return;

    const event = { model_number, access_role: permission, is_resend: false };
    setStatus('sending');
    setError(undefined);
    try {
      // One failed invitation is enough to reach `catch`; the other requests aren't cancelled.
      await Promise.all(
        recipients.map((email) =>
          client.mutate({
            mutation: SendDeviceSharingInviteDocument,
            variables: { device_id: deviceId, email, permission },
          }),
        ),
      );
      setStatus('sent');
      logEvent('device_sharing.send_invitation.success', {
        ...event,
        number_of_invitations: recipients.length,
      });
    } catch (failure) {
      const { message } = failure as Error;
      setStatus('writing');
      setError(getServiceErrorText(failure as Error));
      logEvent('device_sharing.send_invitation.failed', {
        ...event,
        number_of_invitations: checked.filter(({ text }) => isValidEmail(text)).length,
        error: message,
      });
    }
  }

  return {
    fields,
    addField: () => setFields((all) => [...all, { text: '' }]),
    write: (index: number, text: string) => changeField(index, (field) => ({ ...field, text })),
    // Keeps only the text, which drops the result of an earlier check until `leave` checks the
    // field again.
    enter: (index: number) => changeField(index, ({ text }) => ({ text })),
    leave: (index: number) => changeField(index, (field) => validateEmailField(field, ownEmail)),
    send,
    status,
    error,
  };
}
