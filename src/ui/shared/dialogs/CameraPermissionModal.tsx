import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { openSettings } from '@/platform/permissions';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedInfoModal } from './DeprecatedInfoModal';

/** Shown if the app may not use the camera, and the user can only change that in the phone's settings. */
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
