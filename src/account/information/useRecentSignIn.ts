import { useEffect, useEffectEvent } from 'react';
import { Errors, type PromiseError } from '@/base/errors';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/** What "Verification" gives the form that it leads to. */
export interface ConfirmedParams {
  /** When the person last proved to be the account's owner, in ms. */
  confirmedAt?: number;
}

interface Options {
  origin: 'email' | 'password';
  error: PromiseError | null | undefined;
  confirmedAt: number | undefined;
  submit: () => void;
}

/** A refusal this soon after a confirmation has another reason, and asking again would never end. */
const FRESH_MS = 60_000;

/** Whether a refusal leads to "Verification". The form has nothing to say of it then. */
export const needsRecentSignIn = (error: PromiseError, confirmedAt = 0): boolean =>
  error.code === Errors.Auth.RequiresRecentLogin.code && Date.now() - confirmedAt > FRESH_MS;

/**
 * The provider changes an address or a password only soon after a sign-in. Where the last one is too long ago,
 * "Verification" opens over the form, and afterwards the change that was refused is sent again.
 */
export function useRecentSignIn({ origin, error, confirmedAt, submit }: Options): void {
  const navigation = useAppNavigation();

  const ask = useEffectEvent((refusal: PromiseError) => {
    if (needsRecentSignIn(refusal, confirmedAt)) navigation.navigate(SCREENS.VERIFICATION, { origin });
  });
  useEffect(() => {
    if (error) ask(error);
  }, [error]);

  const sendAgain = useEffectEvent(submit);
  useEffect(() => {
    // A form that has just opened holds nothing to send yet.
    if (confirmedAt) sendAgain();
  }, [confirmedAt]);
}
