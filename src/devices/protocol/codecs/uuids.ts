/** Groups of 8, 4, 4, 4 and 12 digits, as far as there are digits. */
export function formatUUID(digits: string): string {
  const [, ...groups] = /^(.{0,8})(.{0,4})(.{0,4})(.{0,4})(.*)$/s.exec(digits) ?? [];
  return groups.filter(Boolean).join('-');
}

/** A UUID as the appliances' profiles write it: of the standard ones only the four digits that differ. */
export function shortUUID(uuid?: string): string {
  const [, digits] = /^0000(.{4})-0000-1000-8000-00805f9b34fb$/i.exec(uuid ?? '') ?? [];
  return (digits ?? uuid ?? '').toUpperCase();
}
