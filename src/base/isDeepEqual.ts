const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/**
 * Whether two values have equal contents. `anyValue` can name a member that only needs to exist in both values: its
 * contents may differ.
 */
export function isDeepEqual(a: unknown, b: unknown, anyValue?: string): boolean {
  if (Object.is(a, b)) return true;
  if (!isObject(a) || !isObject(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every(
      (name) => Object.hasOwn(b, name) && (name === anyValue || isDeepEqual(a[name], b[name], anyValue)),
    )
  );
}
