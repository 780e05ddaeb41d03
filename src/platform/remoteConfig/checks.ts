/** Gives the value as it is meant, or throws what is wrong with it. */
export type Check<Value> = (value: unknown) => Value;

const refuse = (expected: string): never => {
  throw new Error(`Expected ${expected}`);
};

export const text: Check<string> = (value) => (typeof value === 'string' ? value : refuse('a text'));

export const oneOf =
  <Choice>(choices: readonly Choice[]): Check<Choice> =>
  (value) =>
    choices.find((choice) => choice === value) ?? refuse(`one of ${choices.join(', ')}`);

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
  return isRecord ? Object.entries(value) : refuse('a record');
}

/** A list with something in it. */
export const list =
  <Item>(check: Check<Item>): Check<Item[]> =>
  (value) =>
    Array.isArray(value) && value.length > 0
      ? value.map((item, index) => inside(index, check, item))
      : refuse('a list that is not empty');

export const recordOf =
  <Value>(check: Check<Value>): Check<Record<string, Value>> =>
  (value) =>
    Object.fromEntries(entriesOf(value).map(([key, member]) => [key, inside(key, check, member)]));

/** A record with these members; others are left out. */
export const shape =
  <Shape extends object>(checks: { [Key in keyof Shape]-?: Check<Shape[Key]> }): Check<Shape> =>
  (value) => {
    const given = Object.fromEntries(entriesOf(value));
    const members = Object.entries<Check<unknown>>(checks).map(([key, check]) => [
      key,
      inside(key, check, given[key]),
    ]);
    return Object.fromEntries(members) as Shape;
  };
