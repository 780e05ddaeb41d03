import { useMemo, useState } from 'react';
import type * as z from 'zod/mini';
import { useTranslation } from '@/i18n/useTranslation';

/** What a form shows of a failed request, on a field or for the whole form. */
export interface FormError {
  /** The failure's code. */
  type: string;
  message?: string;
}

type Schema = z.ZodMiniType<Record<string, unknown>, Record<string, unknown>>;
type Values<S extends Schema> = { [Name in keyof z.input<S>]: z.input<S>[Name] & (string | undefined) };
type FieldName<S extends Schema> = keyof z.input<S> & string;

interface FormState<S extends Schema> {
  values: Values<S>;
  /** The fields that the person has changed; the others don't complain yet. */
  changed: ReadonlySet<string>;
  /** What the last request said about single fields. */
  refusals: Readonly<Partial<Record<string, FormError>>>;
  /** Until the next change, a refused form isn't worth sending again. */
  isRefused: boolean;
  changeCount: number;
}

interface Form<S extends Schema = Schema> {
  values: Values<S>;
  isValid: boolean;
  /** How often the person has changed a field. */
  changeCount: number;
  getError(name: FieldName<S>): string | undefined;
  setError(name: FieldName<S>, error: FormError): void;
  setValue(name: FieldName<S>, value: string): void;
  /** Fills the form unless the person has begun to. */
  setDefaults(values: Values<S>): void;
  /** Hands the values over as the rules leave them, names and addresses without blanks around; if all are kept. */
  submit(handle: (values: z.output<S>) => void): void;
}

/** A form whose fields are checked at each change. Rules name their texts by key. Pass a schema that stays the same. */
export function useForm<S extends Schema>(schema: S, defaults: Values<S>): Form<S> {
  // Drawn again in another language, as the messages are.
  const { t } = useTranslation();
  const [state, setState] = useState<FormState<S>>({
    values: defaults,
    changed: new Set(),
    refusals: {},
    isRefused: false,
    changeCount: 0,
  });
  const { values, changed, refusals, isRefused, changeCount } = state;
  const result = useMemo(() => schema.safeParse(values), [schema, values]);
  const isValid = result.success && !isRefused;

  return {
    values,
    isValid,
    changeCount,
    getError(name) {
      if (refusals[name]) return refusals[name].message;
      const issue = changed.has(name) && result.error?.issues.find(({ path }) => path[0] === name);
      return issue ? t(issue.message) : undefined;
    },
    setError: (name, error) =>
      setState((last) => ({ ...last, refusals: { ...last.refusals, [name]: error }, isRefused: true })),
    setValue: (name, value) =>
      setState((last) => ({
        values: { ...last.values, [name]: value },
        changed: new Set(last.changed).add(name),
        refusals: { ...last.refusals, [name]: undefined },
        isRefused: false,
        changeCount: last.changeCount + 1,
      })),
    setDefaults: (next) => setState((last) => (last.changeCount ? last : { ...last, values: next })),
    submit(handle) {
      if (result.success && !isRefused) handle(result.data as z.output<S>);
    },
  };
}
