type Selector<State, Props, Result> = (state: State, props: Props) => Result;

/**
 * Makes selectors of single fields of the record that `record` selects: `field('name')`. They remember
 * nothing, as reading a field is quicker than looking up an earlier result, and the field stays the same.
 */
export function fieldsOf<State, Props, Fields extends object>(
  record: Selector<State, Props, Fields | null | undefined>,
) {
  return <Name extends keyof Fields>(name: Name): Selector<State, Props, Fields[Name] | undefined> =>
    (state, props) =>
      record(state, props)?.[name];
}

/** The default stands for everything false-like: a missing value, 0, false and the empty text. */
export function withDefault<State, Props, Result, Default>(
  selector: Selector<State, Props, Result>,
  standard: Default,
): Selector<State, Props, NonNullable<Result> | Default> {
  return (state, props) => selector(state, props) || standard;
}
