/** Replaces null by undefined in a type, also inside records and lists. */
export type NoNull<Value> = Value extends null
  ? undefined
  : Value extends (infer Item)[]
    ? NoNull<Item>[]
    : Value extends object
      ? { [Key in keyof Value]: NoNull<Value[Key]> }
      : Value;

// Converted records, keyed by the original. If a record is unchanged in a later response, the same converted object is
// used again.
const cleaned = new WeakMap<object, object>();

function clean(value: object): object {
  const known = cleaned.get(value);
  if (known) return known;
  const result = Array.isArray(value)
    ? value.map(withoutNulls)
    : Object.fromEntries(
        Object.entries(value).flatMap(([key, member]) =>
          member === null ? [] : [[key, withoutNulls(member)]],
        ),
      );
  cleaned.set(value, result);
  return result;
}

export function withoutNulls<Value>(value: Value): NoNull<Value> {
  const result = typeof value === 'object' && value !== null ? clean(value) : (value ?? undefined);
  return result as NoNull<Value>;
}

const NOTHING = {};

/** Data that callers can read even before the response. All fields are optional. */
type ResponseData<Data> = Partial<NoNull<NonNullable<Data>>>;

export type NoNullResult<Result extends { data?: unknown }> = Omit<Result, 'data'> & {
  data: ResponseData<Result['data']>;
};

export const removeNullData = <Result extends { data?: unknown }>(result: Result): NoNullResult<Result> => ({
  ...result,
  data: (withoutNulls(result.data) ?? NOTHING) as ResponseData<Result['data']>,
});

/**
 * Runs a query hook, and returns its result without the null fields in `data`. Without a response, `data` is an empty
 * record.
 */
export function useNoNullQuery<Result extends { data?: unknown }, Options extends unknown[]>(
  useHook: (...options: Options) => Result,
  ...options: Options
): NoNullResult<Result> {
  return removeNullData(useHook(...options));
}
