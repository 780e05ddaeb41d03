/**
 * Narrows the type by excluding only undefined, so null, 0 and '' pass.
 */
export const isDefined = <T>(value: T | undefined): value is T => value !== undefined;
