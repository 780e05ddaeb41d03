/** The name that a table gives a code; nothing for a code that it doesn't list. */
export function getCodeName<Name extends string>(
  table: Readonly<Record<Name, number>>,
  code: number | null | undefined,
): Name | undefined {
  return (Object.keys(table) as Name[]).find((name) => table[name] === code);
}
