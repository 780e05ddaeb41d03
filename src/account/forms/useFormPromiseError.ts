import { useEffect, useEffectEvent, useState } from 'react';
import type { PromiseError } from '@/base/errors';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { FormError } from '@/ui/shared/forms/useForm';
import { createFormError, getErrorField, shouldIgnoreError } from './formErrors';

interface Options<Field extends string> {
  methods: { changeCount: number; setError(name: Field, error: FormError): void };
  /** Of the form's request, as `usePromise` follows it. */
  error: PromiseError | null | undefined;
  ignoredErrorCode?: string | readonly string[];
  /** Asked once for each failure, as it comes. */
  isIgnored?: (error: PromiseError) => boolean;
  /** Which field a failure is about, by its code. */
  fieldErrorMapping?: Readonly<Record<string, Field>>;
}

/**
 * Puts a failed request on the field that it is about, and answers the error that the form shows for all others. That
 * one stays through another try and goes with the next change of the form.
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
    // The last try's failure makes way for this one's.
    setGeneral(field ? undefined : { error: formError, changeCount: methods.changeCount });
  });
  useEffect(() => {
    if (error) show(error);
  }, [error]);

  return general?.changeCount === methods.changeCount ? general.error : undefined;
}
