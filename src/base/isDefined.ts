/** An empty value, null included, is there. */
export const isDefined = <T>(value: T | undefined): value is T => value !== undefined;
