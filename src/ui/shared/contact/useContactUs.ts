import { useState } from 'react';
import { config } from '@/base/config';
import { i18n } from '@/i18n/i18n';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { openLink } from '@/platform/links/openLink';
import { tell } from '@/platform/tell';
import { isAuthenticated } from '@/state/auth/user';
import { isOfficeOpen } from './officeHours';
import { formatPhoneNumber } from './phoneNumber';

const { SUPPORT_PHONE, SUPPORT_EMAIL } = config;

/** Where the phone can't open it, the user learns the address. */
async function reach(link: string): Promise<void> {
  if (await openLink(link)) return;
  const t = i18n.bind('errors', 'contactUs');
  const phoneNumber = formatPhoneNumber(SUPPORT_PHONE) ?? SUPPORT_PHONE;
  tell(t('error'), t('errorMessage', { phoneNumber, email: SUPPORT_EMAIL }));
}

/** How the user reaches the support: by telephone in office hours, else by the form, which needs an account. */
export function useContactUs() {
  const [isAvailableHours] = useState(() => isOfficeOpen(Date.now()));
  return {
    isAvailableHours,
    handleContactSupport() {
      if (isAvailableHours) reach(`tel:${SUPPORT_PHONE}`);
      else if (isAuthenticated()) navigate(SCREENS.WRITE_US);
      else reach(`mailto:${SUPPORT_EMAIL}`);
    },
  };
}
