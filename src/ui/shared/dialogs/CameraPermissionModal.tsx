import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { openSettings } from '@/platform/permissions';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedInfoModal } from './DeprecatedInfoModal';

/** The camera was refused, and only the phone's settings can change that. */
export const CameraPermissionModal = memo(function CameraPermissionModal() {
  const { t } = useTranslation('portal', { keyPrefix: 'cameraPermissionModal' });
  const hide = useDialogHide();
  return (
    <DeprecatedInfoModal
      title={t('title')}
      description={t('description')}
      buttons={[
        { text: t('notNow'), onPress: hide },
        {
          text: t('settings'),
          color: 'text',
          onPress() {
            openSettings();
            hide();
          },
        },
      ]}
    />
  );
});
