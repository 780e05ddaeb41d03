import { useState } from 'react';
import { isPasswordTooLong, PASSWORD_MAX_BYTES } from '@/devices/networks/networks';
import { useTranslation } from '@/i18n/useTranslation';
import { usePasswordMask } from '@/ui/shared/forms/usePasswordMask';
import type { OnboardingRouteParams } from '../params';
import { useJoin } from './useJoin';

/** The password of the chosen network while it is typed, and the joining. It never leaves this screen but for the appliance. */
export function useUnlock(params: OnboardingRouteParams) {
  const { ssid = '', auth } = params.network ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'unlockWifi' });
  const [password, setPassword] = useState('');
  const mask = usePasswordMask();
  const { join, ...state } = useJoin(params);
  const isTooLong = isPasswordTooLong(password);
  return {
    ...state,
    t,
    ssid,
    limitError: isTooLong ? t('limitError', { passwordMaxLimit: PASSWORD_MAX_BYTES }) : undefined,
    canJoin: password !== '' && !isTooLong,
    join: () => join({ ssid, pwd: password, auth }),
    field: {
      ...mask,
      ...noAutofill,
      value: password,
      onChangeText: setPassword,
      placeholder: t('passwordTextInput'),
    },
  };
}

/** The password of a network is none of the person's accounts. */
export const noAutofill = { autoComplete: 'off', textContentType: 'none' } as const;
