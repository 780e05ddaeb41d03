type IsSame = (value: unknown, recorded: unknown) => boolean;

const namesOf = <Fields extends object>(fields: Fields) => Object.keys(fields) as (keyof Fields)[];

/** Returns the fields of an update whose values differ from the record's. */
export function getChanges<Fields extends object>(
  record: Fields,
  update: NoInfer<Partial<Fields>>,
  isSame: IsSame = Object.is,
): Partial<Fields> {
  const changes: Partial<Fields> = {};
  for (const name of namesOf(update)) {
    if (!isSame(update[name], record[name])) changes[name] = update[name];
  }
  return changes;
}

/** Whether the record already has all values of an update. */
export const hasSameValues = <Fields extends object>(
  record: Fields,
  update: NoInfer<Partial<Fields>>,
  isSame: IsSame = Object.is,
): boolean => namesOf(update).every((name) => isSame(update[name], record[name]));
