/** The same record with every null read as absent. */
export type NoNull<Value> = Value extends null
  ? undefined
  : Value extends (infer Item)[]
    ? NoNull<Item>[]
    : Value extends object
      ? { [Key in keyof Value]: NoNull<Value[Key]> }
      : Value;

// Rows of a list keep their identity from answer to answer, as they do in the cache.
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

/** What callers read of an answer that has not come: every field is absent. */
type Answer<Data> = Partial<NoNull<NonNullable<Data>>>;

export type WithAnswer<Result extends { data?: unknown }> = Omit<Result, 'data'> & {
  data: Answer<Result['data']>;
};

export const readAnswer = <Result extends { data?: unknown }>(result: Result): WithAnswer<Result> => ({
  ...result,
  data: (withoutNulls(result.data) ?? NOTHING) as Answer<Result['data']>,
});

/** Runs a query hook; in its `data` null fields are absent, and an absent answer is an empty record. */
export function useNoNullQuery<Result extends { data?: unknown }, Options extends unknown[]>(
  useHook: (...options: Options) => Result,
  ...options: Options
): WithAnswer<Result> {
  return readAnswer(useHook(...options));
}
