import { useMemo, useState } from 'react';
import type * as z from 'zod/mini';
import { useTranslation } from '@/i18n/useTranslation';

/** Error of a failed request, for one field or for the whole form. */
export interface FormError {
  /** Error code of the request. */
  type: string;
  message?: string;
}

type Schema = z.ZodMiniType<Record<string, unknown>, Record<string, unknown>>;
type Values<S extends Schema> = { [Name in keyof z.input<S>]: z.input<S>[Name] & (string | undefined) };
type FieldName<S extends Schema> = keyof z.input<S> & string;

interface FormState<S extends Schema> {
  values: Values<S>;
  /** Fields that the user has changed. Other fields show no validation errors yet. */
  changed: ReadonlySet<string>;
  /** Errors of the last request for single fields. */
  fieldErrors: Readonly<Partial<Record<string, FormError>>>;
  /** Whether the service has rejected these values. If so, the form can't be submitted until the next change. */
  isRejected: boolean;
  changeCount: number;
}

interface Form<S extends Schema = Schema> {
  values: Values<S>;
  isValid: boolean;
  /** Number of changes by the user. */
  changeCount: number;
  getError(name: FieldName<S>): string | undefined;
  setError(name: FieldName<S>, error: FormError): void;
  setValue(name: FieldName<S>, value: string): void;
  /** Fills the form unless the user has already changed something. */
  setDefaults(values: Values<S>): void;
  /**
   * If all fields are valid, calls `handle` with the values as the schema converts them, for example without
   * surrounding spaces.
   */
  submit(handle: (values: z.output<S>) => void): void;
}

/**
 * State of a form that is validated on each change. The schema's error messages are translation keys. Pass the same
 * schema object in every render.
 */
export function useForm<S extends Schema>(schema: S, defaults: Values<S>): Form<S> {
  // Renders again when the language changes, because of the error messages.
  const { t } = useTranslation();
  const [state, setState] = useState<FormState<S>>({
    values: defaults,
    changed: new Set(),
    fieldErrors: {},
    isRejected: false,
    changeCount: 0,
  });
  const { values, changed, fieldErrors, isRejected, changeCount } = state;
  const result = useMemo(() => schema.safeParse(values), [schema, values]);
  const isValid = result.success && !isRejected;

  return {
    values,
    isValid,
    changeCount,
    getError(name) {
      if (fieldErrors[name]) return fieldErrors[name].message;
      const issue = changed.has(name) && result.error?.issues.find(({ path }) => path[0] === name);
      return issue ? t(issue.message) : undefined;
    },
    setError: (name, error) =>
      setState((last) => ({
        ...last,
        fieldErrors: { ...last.fieldErrors, [name]: error },
        isRejected: true,
      })),
    setValue: (name, value) =>
      setState((last) => ({
        values: { ...last.values, [name]: value },
        changed: new Set(last.changed).add(name),
        fieldErrors: { ...last.fieldErrors, [name]: undefined },
        isRejected: false,
        changeCount: last.changeCount + 1,
      })),
    setDefaults: (next) => setState((last) => (last.changeCount ? last : { ...last, values: next })),
    submit(handle) {
      if (result.success && !isRejected) handle(result.data as z.output<S>);
    },
  };
}
