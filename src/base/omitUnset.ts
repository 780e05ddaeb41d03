/**
 * Drops null and undefined fields from a shallow copy; 0, false and '' stay.
 */
type Set<Fields> = { [Name in keyof Fields]?: NonNullable<Fields[Name]> };

export const omitUnset = <Fields extends object>(fields: Fields): Set<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined && value !== null),
  ) as Set<Fields>;
