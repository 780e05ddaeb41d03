import { useEffect, useEffectEvent } from 'react';
import { Errors, type PromiseError } from '@/base/errors';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/** Params that the "Verification" screen passes back to the form. */
export interface ConfirmedSignInParams {
  /** When the user last confirmed their identity, in ms since 1970. */
  confirmedAt?: number;
}

interface Options {
  origin: 'email' | 'password';
  error: PromiseError | null | undefined;
  confirmedAt: number | undefined;
  submit: () => void;
}

/**
 * Time after a confirmation within which a refused change is shown as an error. Asking the user to confirm again
 * wouldn't help.
 */
const FRESH_MS = 60_000;

/** Whether the user must confirm their identity before the change. The form then shows no error. */
export const needsRecentSignIn = (error: PromiseError, confirmedAt = 0): boolean =>
  error.code === Errors.Auth.RequiresRecentLogin.code && Date.now() - confirmedAt > FRESH_MS;

/**
 * Opens the "Verification" screen above the form if the identity provider refuses a change of address or password
 * because the last sign-in is too old. Sends the change again once the user has confirmed their identity.
 */
export function useRecentSignIn({ origin, error, confirmedAt, submit }: Options): void {
  const navigation = useAppNavigation();

  const verifyIfNeeded = useEffectEvent((reason: PromiseError) => {
    if (needsRecentSignIn(reason, confirmedAt)) navigation.navigate(SCREENS.VERIFICATION, { origin });
  });
  useEffect(() => {
    if (error) verifyIfNeeded(error);
  }, [error]);

  const sendAgain = useEffectEvent(submit);
  useEffect(() => {
    // Send the change only after a confirmation, not when the form opens.
    if (confirmedAt) sendAgain();
  }, [confirmedAt]);
}
