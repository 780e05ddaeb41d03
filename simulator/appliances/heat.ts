/** Temperatures are in degrees Fahrenheit, times in seconds. */
export const ROOM = 72;
const BOILING = 212;

/** How much of the way from one temperature to another is left after a while. */
export const approach = (from: number, to: number, seconds: number, inertia: number) =>
  to + (from - to) * Math.exp(-seconds / inertia);

/** How long the outside and the core take for about two thirds of the way to what heats them. */
const foods = {
  steak: { start: 40, outside: 400, core: 700 },
  fish: { start: 38, outside: 250, core: 450 },
  chicken: { start: 38, outside: 900, core: 2400 },
  roast: { start: 40, outside: 1500, core: 5000 },
};
export type FoodKind = keyof typeof foods;
export const foodKinds = Object.keys(foods) as FoodKind[];

/** A piece of food: what surrounds it heats the outside, and the outside the core, also for a while after the heat. */
export class Food {
  readonly kind: FoodKind;
  #outside: number;
  #core: number;

  constructor(kind: FoodKind) {
    this.kind = kind;
    this.#outside = this.#core = foods[kind].start;
  }

  pass(seconds: number, surroundings: number) {
    const { outside, core } = foods[this.kind];
    // Wet food hardly gets hotter than boiling water, whatever the fire.
    const heat = surroundings > BOILING ? BOILING + (surroundings - BOILING) * 0.1 : surroundings;
    // The core takes from the outside what warms it.
    const pull = (heat * 2 + this.#core) / 3;
    this.#core = approach(this.#core, this.#outside, seconds, core);
    this.#outside = approach(this.#outside, pull, seconds, outside);
  }

  /** From 0, the core, to 1, the outside. */
  at = (depth: number) => this.#core + (this.#outside - this.#core) * depth ** 2;

  /** The seconds until the core is this hot; nothing when it won't be. */
  secondsUntil(temperature: number, surroundings: number): number | undefined {
    const ahead = new Food(this.kind);
    ahead.#outside = this.#outside;
    ahead.#core = this.#core;
    const stepSec = 20;
    let seconds = 0;
    for (; ahead.#core < temperature; seconds += stepSec) {
      const before = ahead.#core;
      ahead.pass(stepSec, surroundings);
      // So slow a rise doesn't get there, or not today.
      if (ahead.#core - before < 0.01) return undefined;
    }
    return seconds;
  }
}
