export function moveEntry<Entry>(list: readonly Entry[], from: number, to: number): Entry[] {
  const moved = [...list];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

interface Lifted {
  /** Heights of all rows, in their order. */
  heights: readonly number[];
  gap: number;
  /** Index of the lifted row. */
  from: number;
}

/**
 * Returns one distance for each place in the list: how far the lifted row must move from its original place to get
 * there.
 */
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

/**
 * Returns the index of the place that is nearest to the lifted row. Compares the upper edges, because the row may be
 * much higher than the others.
 */
export function findSlot(slots: readonly number[], offset: number): number {
  const distances = slots.map((slot) => Math.abs(slot - offset));
  return distances.indexOf(Math.min(...distances));
}

/** Returns the user's order without removed entries, and with new ones at the end. */
export function mergeOrder(order: readonly string[], current: readonly string[]): string[] {
  const known = order.filter((id) => current.includes(id));
  return [...known, ...current.filter((id) => !known.includes(id))];
}
