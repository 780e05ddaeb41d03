type Selector<State, Props, Result> = (state: State, props: Props) => Result;

/**
 * Returns a function that creates selectors of single fields of a record: `field('name')`. They have no cache, because
 * reading a field is faster than a lookup.
 */
export function fieldSelectorsOf<State, Props, Fields extends object>(
  record: Selector<State, Props, Fields | null | undefined>,
) {
  return <Name extends keyof Fields>(name: Name): Selector<State, Props, Fields[Name] | undefined> =>
    (state, props) =>
      record(state, props)?.[name];
}

/** Returns a selector that replaces any falsy value with the default: undefined, null, 0, false or ''. */
export function withDefault<State, Props, Result, Default>(
  selector: Selector<State, Props, Result>,
  standard: Default,
): Selector<State, Props, NonNullable<Result> | Default> {
  return (state, props) => selector(state, props) || standard;
}
