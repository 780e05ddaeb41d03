/** How much of the way from one value to another is done, in percent. */
export function getShare(from: number, value: number, to: number): number {
  return to > from ? Math.min(100, Math.max(0, ((value - from) / (to - from)) * 100)) : 0;
}
