import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  invitation: Pick<SharedDevice, 'requester_email' | 'permission'>;
  deviceName: string;
  isSupported: boolean;
  /** Which one of several it is. */
  count?: { currentIndex: number; total: number };
}

/** Which person offers which appliance. One text, as its parts end in the blank lines between them. */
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
