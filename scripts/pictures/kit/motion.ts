import { type Group, type Placement, place, type Shape } from './drawing.ts';

/** Easing from one keyframe to the next. */
export const eases = {
  smooth: [0.4, 0, 0.4, 1],
  linear: [0.33, 0.33, 0.67, 0.67],
  /** Slows down towards the end. */
  out: [0.2, 0.7, 0.3, 1],
  /** Speeds up slowly at the beginning. */
  in: [0.6, 0, 0.8, 0.4],
  /** Overshoots a little, then comes back. */
  spring: [0.34, 1.56, 0.64, 1],
  /** Keeps its value, then jumps at the next keyframe. */
  hold: undefined,
} as const;

type Keyframe<Value> = readonly [seconds: number, value: Value, ease?: keyof typeof eases];
export type Keyframes<Value = number> = readonly Keyframe<Value>[];

/** Changes over time, added to the group's own position, scale, angle and opacity. */
export interface Motion {
  shift?: Keyframes<readonly [number, number]>;
  scale?: Keyframes<number | readonly [number, number]>;
  /** Degrees, clockwise. */
  turn?: Keyframes;
  opacity?: Keyframes;
  /** Drawn part of each line, from 0 to 1. */
  draw?: Keyframes;
}

export interface AnimatedGroup extends Group {
  motion: Motion;
}

export const animate = (
  shape: Shape,
  x: number,
  y: number,
  motion: Motion,
  placing?: Placement,
): AnimatedGroup => ({
  ...place(shape, x, y, placing),
  motion,
});

/** Repeats the keyframes, each time `period` seconds later. */
export const repeat = <Value>(keys: Keyframes<Value>, period: number, times: number): Keyframes<Value> =>
  Array.from({ length: times }, (_, round) =>
    keys.map(([seconds, value, ease]): Keyframe<Value> => [seconds + round * period, value, ease]),
  ).flat();

export interface AnimatedPicture {
  width: number;
  height: number;
  seconds: number;
  /** Frames per second. The default is 30. */
  rate?: number;
  /** The moment to show to users who have turned off motion, in seconds. The default is the end. */
  stillAtSec?: number;
  shape: Shape;
}

/** An animation whose origin is its middle. */
export const animatedPicture = (
  { width = 240, height = 240, ...rest }: Partial<AnimatedPicture> & { seconds: number },
  ...shape: Shape
): AnimatedPicture => ({ width, height, ...rest, shape: [place(shape, width / 2, height / 2)] });

/** Grows from nothing to full size, starting at this time in seconds. */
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

/** Changes from one value to the other in a loop. `begin` is the part of the way at which it starts, from 0 to 1. */
export const loopBetween = (from: number, to: number, period: number, begin = 0): Motion['opacity'] => {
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
