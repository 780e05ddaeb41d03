import { box, cut, disc, fill, line, oval, place, type Shape } from './drawing.ts';
import { colors, type Material, materials } from './palette.ts';

/** Strokes of the digits 0 to 6, 100 high and centred on their origin. */
const digits = [
  oval(0, 0, 28, 48),
  'M-16 -32L10 -48L10 48',
  'M-28 -20C-26 -60 28 -58 27 -20C26 6 -10 24 -29 48L30 48',
  'M-26 -48L26 -48L-5 -10C44 -14 42 48 -1 48C-15 48 -25 42 -30 32',
  'M8 -48L-32 22L32 22M16 -12L16 48',
  'M26 -48L-18 -48L-25 -5C-10 -20 31 -20 31 15C31 56 -15 58 -30 34',
];

export const digit = (number: number, height: number, color: string, weight = 19): Shape => [
  place([line(color, weight, digits[number] ?? '')], 0, 0, { scale: height / (100 + weight) }),
];

export interface ProbeLook {
  number: number;
  handle: Material;
  /** Colour of the number. */
  ink: string;
  /** A coloured disc behind the number. */
  disc?: string;
}

const black: Material = { light: '#7C8783', base: '#39403E', shade: '#262B2A' };
const slate: Material = { light: '#94A09C', base: '#626E6A', shade: '#4A5451' };
const yellow: Material = { light: '#FFE262', base: '#FDCD00', shade: '#DBA900' };
const orange: Material = { light: '#FF9850', base: '#FF6B00', shade: '#D65700' };
const red: Material = { light: '#F07268', base: '#E13E30', shade: '#B92D21' };

/** Looks of the probes, keyed by variant. */
export const probeLooks = {
  'TV12-PR-01': { number: 1, handle: black, ink: colors.black, disc: colors.sky },
  'TV12-PR-02': { number: 2, handle: black, ink: colors.black, disc: '#F9E000' },
  'TV12-PR-03': { number: 3, handle: black, ink: colors.black, disc: colors.lime },
  'TV12-QPR-01': { number: 1, handle: black, ink: colors.white },
  'TV12-QPR-02': { number: 2, handle: black, ink: colors.white },
  'TV12-QPR-03': { number: 3, handle: black, ink: colors.white },
  'TV12-PRC-01': { number: 1, handle: black, ink: colors.white },
  'TV12-PRC-01-C446': { number: 1, handle: slate, ink: colors.white },
  'TV12-PRC-01-CCG1': { number: 1, handle: materials.silver, ink: colors.black },
  'TV12-PRC-01-CCG1-GR': { number: 1, handle: materials.silver, ink: colors.darkGray },
  'TV12-PRC-02': { number: 2, handle: yellow, ink: colors.black },
  'TV12-PRC-02-GR': { number: 2, handle: yellow, ink: colors.darkGray },
  'TV12-PRC-03': { number: 3, handle: orange, ink: colors.white },
  'TV12-PRC-04': { number: 4, handle: red, ink: colors.white },
  'TV12-PRC-00-B': { number: 0, handle: materials.navy, ink: colors.white },
  'TV12-PRC-02-R': { number: 2, handle: materials.red, ink: colors.white },
  'TV12-PRC-05-W': { number: 5, handle: materials.white, ink: '#00205B' },
} as const satisfies Record<string, ProbeLook>;

export type ProbeGeneration = 1 | 2 | 3;

/** Positions of the sensors on the shaft. The first generation has only one, at the tip. */
const sensorMarks: Record<ProbeGeneration, readonly number[]> = {
  1: [],
  2: [-64, -38, -12],
  3: [-70, -50, -30, -10],
};

/** Position of the mark on the shaft that shows how deep the probe must be in the food. */
export const INSERTION_LINE = 12;

/** A whole probe, 200 long, centred on its origin, with its tip to the left. */
export function probe(look: ProbeLook, generation: ProbeGeneration = 3): Shape {
  const { handle, ink } = look;
  const steel = materials.steel;
  return [
    fill(steel.base, 'M-100 0C-96 -2 -90 -4 -84 -4L42 -4L42 4L-84 4C-90 4 -96 2 -100 0Z'),
    fill(steel.light, 'M-94 -1.4C-90 -2.6 -88 -3 -84 -3L42 -3L42 -0.6L-90 -0.6Z'),
    fill(steel.shade, ...sensorMarks[generation].map((x) => box(x - 1.2, -4, 2.4, 8))),
    fill(steel.shade, box(INSERTION_LINE - 1, -5, 3, 10, 1)),
    fill(steel.shade, box(34, -7, 10, 14, 2)),
    fill(steel.base, box(34, -7, 10, 9, 2)),
    fill(handle.shade, box(40, -11, 60, 22, 11)),
    fill(handle.base, box(40, -11, 60, 18, 9)),
    fill(handle.light, box(49, -8, 34, 3.4, 1.7)),
    ...(look.disc ? [fill(look.disc, disc(84, 0, 8.4))] : []),
    place(digit(look.number, look.disc ? 11 : 13, ink, 22), 84, 0.4, { turn: 0 }),
  ];
}

/** Only the handle, upright, with the beginning of the shaft below: 64 wide and 96 high, centred on its origin. */
export function probeHandle(look: ProbeLook): Shape {
  const { handle, ink } = look;
  const steel = materials.steel;
  return [
    fill(steel.base, box(-6, 30, 12, 18, [0, 0, 2, 2])),
    fill(steel.light, box(-3.4, 30, 3, 17)),
    fill(steel.shade, box(-11, 24, 22, 9, 2.5)),
    fill(steel.base, box(-11, 24, 16, 9, 2.5)),
    fill(handle.shade, box(-24, -48, 48, 76, 24)),
    fill(handle.base, box(-24, -48, 41, 76, 20.5)),
    fill(handle.light, box(-18.5, -28, 4.5, 36, 2.2)),
    ...(look.disc ? [fill(look.disc, disc(0, -10, 16.5))] : []),
    place(digit(look.number, look.disc ? 22 : 34, ink), 0, -10),
  ];
}

/** The outline and the area of a handle in one colour, for views that tint them. */
export const probeOutline = (color: string): Shape => [
  cut(color, box(-24, -48, 48, 76, 24), box(-20, -44, 40, 68, 20)),
  fill(color, box(-11, 31, 22, 5, 2), box(-6, 39, 12, 9, [0, 0, 2, 2])),
];
export const probeArea = (color: string): Shape => [
  fill(color, box(-24, -48, 48, 76, 24), box(-11, 31, 22, 5, 2), box(-6, 39, 12, 9, [0, 0, 2, 2])),
];
