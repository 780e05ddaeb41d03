/** The list with one entry moved to another place. */
export function moveEntry<Entry>(list: readonly Entry[], from: number, to: number): Entry[] {
  const moved = [...list];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

interface Lifted {
  /** Of all rows in their order. */
  heights: readonly number[];
  gap: number;
  /** The place of the lifted row. */
  from: number;
}

/** Where the lifted row would begin, above or below its own place, for each place that it can take. */
export function getSlots({ heights, gap, from }: Lifted): number[] {
  let top = 0;
  const tops = [top];
  heights.forEach((height, index) => {
    if (index === from) return;
    top += height + gap;
    tops.push(top);
  });
  return tops.map((slot) => slot - (tops[from] ?? 0));
}

/** The place that begins nearest to the lifted row, which may be much higher than the others. */
export function findSlot(slots: readonly number[], offset: number): number {
  const distances = slots.map((slot) => Math.abs(slot - offset));
  return distances.indexOf(Math.min(...distances));
}

/** An order that somebody made, with what has come and gone since. */
export function keepCurrent(order: readonly string[], current: readonly string[]): string[] {
  const known = order.filter((id) => current.includes(id));
  return [...known, ...current.filter((id) => !known.includes(id))];
}
