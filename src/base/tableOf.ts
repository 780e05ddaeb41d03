/**
 * A row for each key that the app knows: the compiler asks for the missing ones. Appliances and services may send other
 * keys, which have no row.
 */
export type TableOf<Known extends string | number, Row> = Readonly<
  Record<Known, Row> & Record<string, Row | undefined>
>;
