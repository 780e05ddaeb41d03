const UNITS = [
  [1_000_000, 'M'],
  [1_000, 'K'],
] as const;

/** Returns a count in a short form: "950", "1.2K", "3M". */
export function shortenNumber(count: number): string {
  const [size, letter] = UNITS.find(([unit]) => count >= unit) ?? [1, ''];
  return `${Math.floor((count * 10) / size) / 10}${letter}`;
}
