type IsSame = (value: unknown, recorded: unknown) => boolean;

const namesOf = <Fields extends object>(fields: Fields) => Object.keys(fields) as (keyof Fields)[];

/** Those fields of an update that the record doesn't have like this. */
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

/** Whether an update would change nothing of the record. */
export const hasFields = <Fields extends object>(
  record: Fields,
  update: NoInfer<Partial<Fields>>,
  isSame: IsSame = Object.is,
): boolean => namesOf(update).every((name) => isSame(update[name], record[name]));
