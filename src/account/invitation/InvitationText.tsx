import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  invitation: Pick<SharedDevice, 'requester_email' | 'permission'>;
  deviceName: string;
  isSupported: boolean;
  /** Position of this invitation and the number of all invitations. Undefined if there is only one. */
  count?: { currentIndex: number; total: number };
}

/**
 * Says who offers which appliance. All parts are in a single text, so that double line breaks between them are rendered
 * as blank lines.
 */
export function InvitationText({ invitation, deviceName, isSupported, count }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'applianceSharingInvitation' });
  const context = invitation.permission ?? 'VIEW';
  return (
    <Typography variant="headline">
      {count && `${t('invitationCount', count)}\n`}
      {`${t('subTitle', { email: invitation.requester_email, deviceName })}\n`}
      {!isSupported && (
        <>
          <Trans
            t={t}
            i18nKey="unsupportedDeviceMessage"
            values={{ deviceName }}
            components={[<Typography key="warning" color="textDestructiveSecondary" />]}
          />
          {'\n'}
        </>
      )}
      {t(isSupported ? 'accessRoleDescriptionSupported' : 'accessRoleDescriptionUnsupported', { context })}
    </Typography>
  );
}
