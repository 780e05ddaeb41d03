/**
 * Table with a row for every known key. The compiler reports missing rows. Appliances and services may also send
 * unknown keys, which have no row.
 */
export type TableOf<Known extends string | number, Row> = Readonly<
  Record<Known, Row> & Record<string, Row | undefined>
>;
