/**
 * Formats hexadecimal digits as a UUID, in groups of 8, 4, 4, 4 and 12. If there are fewer digits, the last groups are
 * missing.
 */
export function formatUUID(digits: string): string {
  const [, ...groups] = /^(.{0,8})(.{0,4})(.{0,4})(.{0,4})(.*)$/s.exec(digits) ?? [];
  return groups.filter(Boolean).join('-');
}

/**
 * Returns a UUID in the form that the appliances' profiles use: standard UUIDs are shortened to the four digits that
 * differ.
 */
export function shortUUID(uuid?: string): string {
  const [, digits] = /^0000(.{4})-0000-1000-8000-00805f9b34fb$/i.exec(uuid ?? '') ?? [];
  return (digits ?? uuid ?? '').toUpperCase();
}
