import { memo, useState } from 'react';
import { config } from '@/base/config';
import { useTranslation } from '@/i18n/useTranslation';
import { openLink } from '@/platform/links/openLink';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import { isOfficeOpen } from '@/ui/shared/contact/officeHours';
import { formatPhoneNumber } from '@/ui/shared/contact/phoneNumber';

const { SUPPORT_PHONE } = config;

/** Offers to call support during office hours. Otherwise shows when support can be reached. */
export const CallUsModal = memo(function CallUsModal() {
  const { t } = useTranslation('portal', { keyPrefix: 'callUsModal' });
  const hide = useDialogHide();
  const [hasFailed, setFailed] = useState(false);
  const isOpen = isOfficeOpen(Date.now());

  async function call() {
    setFailed(false);
    setFailed(!(await openLink(`tel:${SUPPORT_PHONE}`)));
  }
  return (
    <ModalComponent
      title={t('title')}
      description={t('description')}
      error={hasFailed ? t('errorMessage') : undefined}
      {...(isOpen
        ? {
            buttons: [
              { text: t('button1'), onPress: () => hide() },
              { text: t('button2'), color: 'textAccent', onPress: call },
            ],
          }
        : {
            warning: t('offlineMessage', { phone_number: formatPhoneNumber(SUPPORT_PHONE) ?? SUPPORT_PHONE }),
            warningColor: 'textDestructiveSecondary',
            buttons: [{ text: t('gotIt'), onPress: () => hide() }],
          })}
    />
  );
});
