import { useState } from 'react';
import { Alert, Linking, Platform } from 'react-native';
import { config } from '@/base/config';
import { systemLog } from '@/base/log';
import { i18n } from '@/i18n/i18n';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { isAuthenticated } from '@/state/auth/user';
import { isOfficeOpen } from './officeHours';

const { SUPPORT_PHONE, SUPPORT_EMAIL } = config;

function tell(title: string, message: string): void {
  if (Platform.OS === 'web') window.alert(`${title}\n\n${message}`);
  else Alert.alert(title, message);
}

async function openLink(link: string): Promise<void> {
  try {
    // Android tells an app nothing of what other apps can open, so there is no use in asking first.
    await Linking.openURL(link);
  } catch (error) {
    systemLog.error('fail to open link error', error);
    const t = i18n.bind('errors', 'contactUs');
    const phoneNumber = SUPPORT_PHONE.replace(/^(\d{3})(\d{3})(\d{4})$/, '($1) $2-$3');
    tell(t('error'), t('errorMessage', { phoneNumber, email: SUPPORT_EMAIL }));
  }
}

/** How the user reaches the support: by telephone in office hours, else by the form, which needs an account. */
export function useContactUs() {
  const [isAvailableHours] = useState(() => isOfficeOpen(Date.now()));
  return {
    isAvailableHours,
    handleContactSupport() {
      if (isAvailableHours) openLink(`tel:${SUPPORT_PHONE}`);
      else if (isAuthenticated()) navigate(SCREENS.WRITE_US);
      else openLink(`mailto:${SUPPORT_EMAIL}`);
    },
  };
}
