import { memo } from 'react';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { useAppStore } from './useAppStore';

export interface AppUpdateModalProps {
  deviceId: string;
  /** Called if the user doesn't update the app now, for example to continue with the step after the firmware update. */
  onNotNow?: () => void;
}

/** Asks the user to update the app, because an appliance's firmware needs a newer version. */
export const AppUpdateModal = memo(function AppUpdateModal({ deviceId, onNotNow }: AppUpdateModalProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'appUpdateModal' });
  const hide = useDialogHide();
  const { handleOpenAppStore } = useAppStore();
  const categoryId = useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId }));
  const shortCode = DeviceCategoryShortCodeMap[categoryId ?? ''];
  return (
    <ModalComponent
      size="small"
      title={t('title')}
      description={shortCode ? t('description', { shortCode }) : t('descriptionOfAny')}
      buttons={[
        {
          text: t('button1'),
          onPress() {
            hide();
            onNotNow?.();
          },
        },
        {
          text: t('button2'),
          color: 'textAccent',
          onPress() {
            handleOpenAppStore();
            hide();
          },
        },
      ]}
    />
  );
});
