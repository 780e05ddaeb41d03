import { useState } from 'react';
import { isNetworkPasswordTooLong, NETWORK_PASSWORD_MAX_BYTES } from '@/devices/networks/networks';
import { useTranslation } from '@/i18n/useTranslation';
import { usePasswordMask } from '@/ui/shared/forms/usePasswordMask';
import type { OnboardingRouteParams } from '../params';
import { useJoinNetwork } from './useJoinNetwork';

/**
 * Returns the password field for the chosen network, and a function that joins the network. The password may only be
 * sent to the appliance.
 */
export function useUnlockWifi(params: OnboardingRouteParams) {
  const { ssid = '', auth } = params.network ?? {};
  const { t } = useTranslation('screens', { keyPrefix: 'unlockWifi' });
  const [password, setPassword] = useState('');
  const mask = usePasswordMask();
  const { join, ...state } = useJoinNetwork(params);
  const isTooLong = isNetworkPasswordTooLong(password);
  return {
    ...state,
    t,
    ssid,
    limitError: isTooLong ? t('limitError', { passwordMaxLimit: NETWORK_PASSWORD_MAX_BYTES }) : undefined,
    canJoin: password !== '' && !isTooLong,
    join: () => join({ ssid, pwd: password, auth }),
    field: {
      ...mask,
      ...noAutofill,
      ...plainKeyboard,
      value: password,
      onChangeText: setPassword,
      placeholder: t('passwordTextInput'),
    },
  };
}

/** Keeps the phone from offering the passwords of the user's accounts. */
export const noAutofill = { autoComplete: 'off', textContentType: 'none' } as const;

/**
 * Keeps iPhones from replacing straight quotes and double hyphens with typographic characters while the password is
 * shown. The network would refuse that password.
 */
export const plainKeyboard = { keyboardType: 'ascii-capable' } as const;
