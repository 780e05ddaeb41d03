/*
 * Holds what the user enters about a network, checks it and passes it to `useJoinNetwork`. The
 * chosen security determines `auth`, which in turn decides whether a password is needed and its
 * field exists. Once the appliance has joined, `useOpenCloudStep` opens the next step.
 */
import { useState } from 'react';
import {
  isNetworkNameTooLong,
  isNetworkPasswordTooLong,
  NETWORK_PASSWORD_MAX_BYTES,
  networkAuth,
  SSID_MAX_LENGTH,
} from '@/devices/networks/networks';
import { useTranslation } from '@/i18n/useTranslation';
import { usePasswordMask } from '@/ui/shared/forms/usePasswordMask';
import type { OnboardingRouteParams } from '../params';
import { useJoinNetwork, useOpenCloudStep } from './useJoinNetwork';
import { noAutofill, plainKeyboard } from './useUnlockWifi';

/** Returns the fields in which the user describes a network, and a function that joins the network. */
export function useOtherNetwork(params: OnboardingRouteParams) {
  const { t } = useTranslation('screens', { keyPrefix: 'otherNetwork' });
  const { t: tScreens } = useTranslation('screens');
  const [ssid, setSsid] = useState('');
  // Holds the translated label that the dropdown shows, not the `auth` value.
  const [security, setSecurity] = useState('');
  const [password, setPassword] = useState('');
  const mask = usePasswordMask();
  const { join, wifi } = useJoinNetwork(params);
  useOpenCloudStep(params, wifi.isDone);
  const securities = networkAuth.map(({ name, isMostCommon }) => {
    if (!name) return t('noSecurity');
    return isMostCommon ? t('mostCommon', { security: name }) : name;
  });
  // The labels keep the order of `networkAuth`, so an index fits both; don't sort or filter only
  // one of them. Before a choice `indexOf` returns -1, which leaves `auth` undefined.
  const auth = networkAuth[securities.indexOf(security)]?.auth;
  /** Check the lengths here, because appliances refuse values that are too long without saying why. */
  function getLimitError() {
    if (isNetworkNameTooLong({ ssid }))
      return tScreens('selectWifi.networkMaxLimit', { maxLimit: SSID_MAX_LENGTH });
    // A password typed earlier stays in the state when its field disappears, so its length mustn't
    // block an open network.
    const isTooLong = auth !== 0 && isNetworkPasswordTooLong(password);
    return isTooLong
      ? tScreens('unlockWifi.limitError', { passwordMaxLimit: NETWORK_PASSWORD_MAX_BYTES })
      : undefined;
  }
  const limitError = getLimitError();
  // Compare with 0 explicitly: `auth` is also falsy before a security is chosen, and that mustn't
  // count as an open network.
  const canJoin = ssid !== '' && !limitError && (auth === 0 || password !== '');
  const joinNetwork = () => join({ ssid, pwd: password, auth });
  return {
    ...wifi,
    error: limitError ?? wifi.error,
    t,
    canJoin,
    join: joinNetwork,
    nameField: {
      ...noAutofill,
      autoCorrect: false,
      value: ssid,
      onChangeText: setSsid,
      placeholder: t('networkName'),
    },
    securityChoice: {
      choices: securities,
      selected: security,
      onSelect: setSecurity,
      placeholder: t('security'),
    },
    passwordField: auth
      ? {
          ...mask,
          ...noAutofill,
          ...plainKeyboard,
          value: password,
          onChangeText: setPassword,
          placeholder: t('password'),
          submitBehavior: 'submit' as const,
          onSubmitEditing: canJoin ? joinNetwork : undefined,
        }
      : undefined,
  };
}
