import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { useAuth } from '@/account/routing/useAuth';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { SignInRequest } from '@/state/auth/types';
import { usePromise } from '@/state/hooks/usePromise';

interface Options {
  /** Goes on with what a button of an earlier screen has begun, as that can't lead on any more. */
  takesOver?: boolean;
}

/**
 * One control that signs in. All that are on the screen see the same request: they are off while it runs, and the one
 * that started it shows so and leads on afterwards.
 */
export function useSignIn({ takesOver = false }: Options = {}) {
  const { signIn } = useSliceActions('Auth');
  const { handlePostAuth } = useAuth({ screen: SCREENS.SIGN_IN });
  const request = useAppSelector((state) => state.Auth.signInState);
  const isRunning = request?.loading === true;
  const { data, error } = usePromise(request);
  const [isLoading, setLoading] = useState(takesOver && isRunning);
  const isDisabled = isRunning || Boolean(data);

  // A person who comes back to the screen from what follows is signed in, too, and is led on again.
  useFocusEffect(
    useCallback(() => {
      if (isLoading && data) handlePostAuth();
    }, [isLoading, data, handlePostAuth]),
  );

  const giveUp = useEffectEvent(() => {
    if (!isLoading) return;
    setLoading(false);
    if (error) {
      logEvent('user.account.log_in_failed', { error_message: error.message, error_code: error.code });
    }
  });
  useEffect(() => {
    if (!isDisabled) giveUp();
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
