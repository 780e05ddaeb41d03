import { memo } from 'react';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import { InfoDrawer } from './InfoDrawer';

/** Asks for a confirmation, then deletes the account. The drawer closes before the deletion has ended. */
export const DeleteAccountDrawer = memo(function DeleteAccountDrawer() {
  const { t } = useTranslation('portal', { keyPrefix: 'deleteAccountDrawer' });
  const { deleteUser } = useSliceActions('Auth');
  const hide = useDialogHide();
  const contactSupport = () => {
    navigate(SCREENS.WRITE_US);
    hide();
  };
  return (
    <InfoDrawer
      title={t('title')}
      bodyComponent={
        <Typography variant="headline" mode="regular" color="textPrimary" textAlign="center">
          <Trans
            t={t}
            i18nKey="body"
            components={[<Typography key="support" color="textAccent" onPress={contactSupport} />]}
          />
        </Typography>
      }
      buttons={[
        {
          children: t('deleteAccount'),
          variant: 'destructivePrimary',
          onPress() {
            deleteUser();
            hide();
          },
        },
        { children: t('cancel'), variant: 'transparent', onPress: hide },
      ]}
    />
  );
});
