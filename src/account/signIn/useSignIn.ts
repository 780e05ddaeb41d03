import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { useAuth } from '@/account/routing/useAuth';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { SignInRequest } from '@/state/auth/types';
import { usePromise } from '@/state/hooks/usePromise';

interface Options {
  /**
   * Whether this control continues a sign-in that was started on an earlier screen. It then opens the next screen,
   * which the earlier screen's button can't do any more.
   */
  continuesEarlierSignIn?: boolean;
}

/**
 * Returns the state of a control that signs in, and its action. All controls on the screen share the request and are
 * disabled while it runs. Only the control that started it shows progress and navigates afterwards.
 */
export function useSignIn({ continuesEarlierSignIn = false }: Options = {}) {
  const { signIn } = useSliceActions('Auth');
  const { handlePostAuth } = useAuth({ screen: SCREENS.SIGN_IN });
  const request = useAppSelector((state) => state.Auth.signInState);
  const isRunning = request?.loading === true;
  const { data, error } = usePromise(request);
  const [isLoading, setLoading] = useState(continuesEarlierSignIn && isRunning);
  const isDisabled = isRunning || Boolean(data);

  // Opens the next screen after the sign-in. If the signed-in user comes back to this screen, opens the next one again.
  useFocusEffect(
    useCallback(() => {
      if (isLoading && data) handlePostAuth();
    }, [isLoading, data, handlePostAuth]),
  );

  const handleFailure = useEffectEvent(() => {
    if (!isLoading) return;
    setLoading(false);
    if (error) {
      logEvent('user.account.log_in_failed', { error_message: error.message, error_code: error.code });
    }
  });
  useEffect(() => {
    if (!isDisabled) handleFailure();
  }, [isDisabled]);

  return {
    isLoading,
    isDisabled,
    error,
    handleSignIn(payload: SignInRequest) {
      setLoading(true);
      signIn(payload);
    },
  };
}
