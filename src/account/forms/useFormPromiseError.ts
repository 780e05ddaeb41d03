import { useEffect, useEffectEvent, useState } from 'react';
import type { PromiseError } from '@/base/errors';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { FormError } from '@/ui/shared/forms/useForm';
import { createFormError, getErrorField, shouldIgnoreError } from './formErrors';

interface Options<Field extends string> {
  methods: { changeCount: number; setError(name: Field, error: FormError): void };
  /** Error of the form's request, as returned by `usePromise`. */
  error: PromiseError | null | undefined;
  ignoredErrorCode?: string | readonly string[];
  /** Whether the form shows nothing for this error. Called once for each error, when it arrives. */
  isIgnored?: (error: PromiseError) => boolean;
  /** Field that caused the error, keyed by error code. */
  fieldErrorMapping?: Readonly<Record<string, Field>>;
}

/**
 * If the failed request's error belongs to a field, shows it there. Returns all other errors, for the form to show. A
 * returned error stays visible during the next attempt and disappears when the user changes the form.
 */
export function useFormPromiseError<Field extends string>({
  methods,
  error,
  ignoredErrorCode,
  isIgnored,
  fieldErrorMapping,
}: Options<Field>): FormError | undefined {
  const translate = useErrorTranslation();
  const [general, setGeneral] = useState<{ error: FormError; changeCount: number }>();

  const show = useEffectEvent((failure: PromiseError) => {
    if (shouldIgnoreError(failure, ignoredErrorCode) || isIgnored?.(failure)) return;
    const formError = createFormError(failure, translate);
    const field = getErrorField(failure, fieldErrorMapping);
    if (field) methods.setError(field, formError);
    // An error at a field also removes the general message of the previous attempt.
    setGeneral(field ? undefined : { error: formError, changeCount: methods.changeCount });
  });
  useEffect(() => {
    if (error) show(error);
  }, [error]);

  return general?.changeCount === methods.changeCount ? general.error : undefined;
}
