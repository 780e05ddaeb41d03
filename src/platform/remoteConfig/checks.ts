/** Returns the value in its expected type, or throws an error that names the problem. */
export type Check<Value> = (value: unknown) => Value;

const fail = (expected: string): never => {
  throw new Error(`Expected ${expected}`);
};

export const text: Check<string> = (value) => (typeof value === 'string' ? value : fail('a text'));

export const oneOf =
  <Choice>(choices: readonly Choice[]): Check<Choice> =>
  (value) =>
    choices.find((choice) => choice === value) ?? fail(`one of ${choices.join(', ')}`);

export const optional =
  <Value>(check: Check<Value>): Check<Value | undefined> =>
  (value) =>
    value === undefined ? undefined : check(value);

function inside<Value>(place: string | number, check: Check<Value>, value: unknown): Value {
  try {
    return check(value);
  } catch (error) {
    throw new Error(`${place}: ${(error as Error).message}`);
  }
}

function entriesOf(value: unknown): [string, unknown][] {
  const isRecord = typeof value === 'object' && value !== null && !Array.isArray(value);
  return isRecord ? Object.entries(value) : fail('a record');
}

/** Accepts a list with at least one item. */
export const list =
  <Item>(check: Check<Item>): Check<Item[]> =>
  (value) =>
    Array.isArray(value) && value.length > 0
      ? value.map((item, index) => inside(index, check, item))
      : fail('a list that is not empty');

export const recordOf =
  <Value>(check: Check<Value>): Check<Record<string, Value>> =>
  (value) =>
    Object.fromEntries(entriesOf(value).map(([key, member]) => [key, inside(key, check, member)]));

/** Accepts an object with these members, and drops all others. */
export const shape =
  <Shape extends object>(checks: { [Key in keyof Shape]-?: Check<Shape[Key]> }): Check<Shape> =>
  (value) => {
    const values = Object.fromEntries(entriesOf(value));
    const members = Object.entries<Check<unknown>>(checks).map(([key, check]) => [
      key,
      inside(key, check, values[key]),
    ]);
    return Object.fromEntries(members) as Shape;
  };
