import { type Group, type Placing, place, type Shape } from './drawing.ts';

/** How a value leaves one key towards the next. */
export const eases = {
  smooth: [0.4, 0, 0.4, 1],
  linear: [0.33, 0.33, 0.67, 0.67],
  /** Arrives gently. */
  out: [0.2, 0.7, 0.3, 1],
  /** Leaves gently. */
  in: [0.6, 0, 0.8, 0.4],
  /** Goes a little too far and comes back. */
  spring: [0.34, 1.56, 0.64, 1],
  /** Jumps at the next key. */
  hold: undefined,
} as const;

type Key<Value> = readonly [seconds: number, value: Value, ease?: keyof typeof eases];
export type Keys<Value = number> = readonly Key<Value>[];

/** What changes over time, all of it on top of where and how the group is placed. */
export interface Motion {
  shift?: Keys<readonly [number, number]>;
  scale?: Keys<number | readonly [number, number]>;
  /** Degrees, clockwise. */
  turn?: Keys;
  opacity?: Keys;
  /** How much of each line is drawn, from 0 to 1. */
  draw?: Keys;
}

export interface Moving extends Group {
  motion: Motion;
}

/** Places a shape and lets it move. */
export const move = (shape: Shape, x: number, y: number, motion: Motion, placing?: Placing): Moving => ({
  ...place(shape, x, y, placing),
  motion,
});

/** The same keys again and again, each time `period` seconds later. */
export const repeat = <Value>(keys: Keys<Value>, period: number, times: number): Keys<Value> =>
  Array.from({ length: times }, (_, round) =>
    keys.map(([seconds, value, ease]): Key<Value> => [seconds + round * period, value, ease]),
  ).flat();

export interface Film {
  width: number;
  height: number;
  seconds: number;
  /** Frames per second, 30 unless given. */
  rate?: number;
  /** The moment that tells the story to people who want no motion. The end unless given. */
  still?: number;
  shape: Shape;
}

/** A film whose origin is its middle. */
export const film = (
  { width = 240, height = 240, ...rest }: Partial<Film> & { seconds: number },
  ...shape: Shape
): Film => ({ width, height, ...rest, shape: [place(shape, width / 2, height / 2)] });

/** Grows out of nothing at a moment. */
export const pop = (at: number): Motion => ({
  scale: [
    [at, 0, 'spring'],
    [at + 0.45, 1],
  ],
});
export const draw = (from: number, to: number): Motion => ({
  draw: [
    [from, 0, 'smooth'],
    [to, 1],
  ],
});
export const fade = (from: number, to: number, ...values: [number, number]): Motion => ({
  opacity: [
    [from, values[0]],
    [to, values[1]],
  ],
});
export const shake = (at: number): Motion['turn'] => [
  [at, 0],
  [at + 0.08, -5],
  [at + 0.2, 5],
  [at + 0.32, -4],
  [at + 0.44, 3],
  [at + 0.56, 0],
];

/** Goes from one value to the other in a loop that begins somewhere on the way. */
export const around = (from: number, to: number, period: number, begin = 0): Motion['opacity'] => {
  const middle = from + (to - from) * begin;
  const turn = period * (1 - begin);
  return begin
    ? [
        [0, middle, 'linear'],
        [turn, to, 'hold'],
        [turn + 1 / 30, from, 'linear'],
        [period, middle],
      ]
    : [
        [0, from, 'linear'],
        [period, to],
      ];
};
