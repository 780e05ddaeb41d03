type Set<Fields> = { [Name in keyof Fields]?: NonNullable<Fields[Name]> };

/** The fields that have a value; one that is absent or null is left out. */
export const omitUnset = <Fields extends object>(fields: Fields): Set<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined && value !== null),
  ) as Set<Fields>;
