/*
 * Shows a small dialog with translated texts and a single button that only hides it, which is why
 * the component needs neither props nor a callback.
 */
import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';

export const AccountDeletedModal = memo(function AccountDeletedModal() {
  const { t } = useTranslation('portal', { keyPrefix: 'accountDeleteModal' });
  const hide = useDialogHide();
  return (
    <ModalComponent
      size="small"
      title={t('title')}
      description={t('description')}
      buttons={[{ text: t('button'), onPress: hide }]}
    />
  );
});
