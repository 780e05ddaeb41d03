import type { PromiseError } from '@/base/errors';
import type { FormError } from '@/ui/shared/forms/useForm';

type Failure = Partial<PromiseError> | null | undefined;

export function shouldIgnoreError(error: Failure, codes: string | readonly string[] | undefined): boolean {
  if (!error || codes === undefined) return false;
  return [codes].flat().some((code) => code === error.code);
}

export function getErrorField<Field extends string>(
  error: Failure,
  mapping: Readonly<Record<string, Field>> | undefined,
): Field | null {
  const code = String(error?.code ?? '');
  return code && mapping && Object.hasOwn(mapping, code) ? (mapping[code] ?? null) : null;
}

export function createFormError(
  error: Partial<PromiseError>,
  translate: (error: Partial<PromiseError>) => string | undefined,
): FormError {
  return { type: String(error.code || 'serverError'), message: translate(error) };
}
