import { useState } from 'react';
import { config } from '@/base/config';
import { i18n } from '@/i18n/i18n';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { openLink } from '@/platform/links/openLink';
import { showSystemAlert } from '@/platform/systemDialogs';
import { isAuthenticated } from '@/state/auth/user';
import { isOfficeOpen } from './officeHours';
import { formatPhoneNumber } from './phoneNumber';

const { SUPPORT_PHONE, SUPPORT_EMAIL } = config;

/** Opens a link. If the phone can't open it, shows the support's telephone number and e-mail address. */
async function openContactLink(link: string): Promise<void> {
  if (await openLink(link)) return;
  const t = i18n.bind('errors', 'contactUs');
  const phoneNumber = formatPhoneNumber(SUPPORT_PHONE) ?? SUPPORT_PHONE;
  showSystemAlert(t('error'), t('errorMessage', { phoneNumber, email: SUPPORT_EMAIL }));
}

/**
 * Returns whether support answers its telephone now, and a function that contacts support. Outside of office hours,
 * this function opens the contact form, or an e-mail for users who aren't signed in.
 */
export function useContactUs() {
  const [isAvailableHours] = useState(() => isOfficeOpen(Date.now()));
  return {
    isAvailableHours,
    handleContactSupport() {
      if (isAvailableHours) openContactLink(`tel:${SUPPORT_PHONE}`);
      else if (isAuthenticated()) navigate(SCREENS.WRITE_US);
      else openContactLink(`mailto:${SUPPORT_EMAIL}`);
    },
  };
}
