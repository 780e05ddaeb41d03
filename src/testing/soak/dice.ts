/** Returns functions for random choices. The same seed leads to the same choices. */
export function createDice(seed: number) {
  let state = seed >>> 0;
  function random(): number {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }
  // Both ends are included: `between(1, 3)` with a random 0.5 gives floor(1 + 1.5) = 2.
  const between = (low: number, high: number) => Math.floor(low + random() * (high - low + 1));
  return {
    random,
    between,
    happens: (chance: number) => random() < chance,
    // An empty list gives undefined despite the cast, so callers must pass at least one item.
    pick: <Item>(items: readonly Item[]) => items[between(0, items.length - 1)] as Item,
  };
}
export type Dice = ReturnType<typeof createDice>;
