/** Returns how many percent of the way from `from` to `to` a value has covered. */
export function getProgressPercent(from: number, value: number, to: number): number {
  return to > from ? Math.min(100, Math.max(0, ((value - from) / (to - from)) * 100)) : 0;
}
