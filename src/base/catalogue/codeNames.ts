/** Returns the name of a code in a table. Undefined if the table doesn't have the code. */
export function getCodeName<Name extends string>(
  table: Readonly<Record<Name, number>>,
  code: number | null | undefined,
): Name | undefined {
  return (Object.keys(table) as Name[]).find((name) => table[name] === code);
}
