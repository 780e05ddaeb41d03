import { arc, box, cut, disc, fill, line, place, type Shape } from './drawing.ts';
import { colors, materials } from './palette.ts';

/* Signs that explain a scene: badges, locks, arrows and dials, centred on their origin. */

export const ground = (radius = 108): Shape => [fill(colors.mist, disc(0, 0, radius))];

const badge = (color: string, sign: string, weight = 7): Shape => [
  fill(colors.white, disc(0, 0, 27)),
  fill(color, disc(0, 0, 23)),
  line(colors.white, weight, sign),
];
/** Round badges for the corner of a scene, 54 in diameter. */
export const badges = {
  right: badge(colors.leaf, 'M-10 1L-3 8L11 -7'),
  wrong: badge(colors.chili, 'M-8 -8L8 8M8 -8L-8 8'),
  alert: badge(colors.chili, 'M0 -12L0 3M0 11.5L0 12'),
  info: badge(colors.water, 'M0 -1L0 11M0 -11.5L0 -11'),
  wait: badge(colors.orange, 'M0 -11L0 1L8 6', 6),
  pause: badge(colors.orange, 'M-6 -8L-6 8M6 -8L6 8'),
} as const;

/** A warning triangle, 150 wide. */
export const warning: Shape = [
  fill('#D97B00', 'M-11 -55C-6 -64 6 -64 11 -55L72 52C77 61 70 70 60 70L-60 70C-70 70 -77 61 -72 52Z'),
  fill(colors.banana, 'M-11 -61C-6 -70 6 -70 11 -61L72 46C77 55 70 64 60 64L-60 64C-70 64 -77 55 -72 46Z'),
  line(colors.black, 13, 'M0 -26L0 16M0 40L0 40.5'),
];

/** A padlock, 56 wide and 74 high. If open, its shackle is raised on one side. */
export const padlock = (isOpen: boolean, color: string = isOpen ? colors.orange : colors.leaf): Shape => [
  line(
    materials.steel.shade,
    9,
    isOpen
      ? 'M15 -4L15 -28C15 -38 23 -43 31 -43C39 -43 46 -38 46 -28L46 -22'
      : 'M-16 -2L-16 -18C-16 -28 -9 -34 0 -34C9 -34 16 -28 16 -18L16 -2',
  ),
  fill(colors.white, box(-31, -9, 62, 50, 12)),
  fill(color, box(-28, -6, 56, 44, 9)),
  fill(colors.white, disc(0, 11, 6.5), box(-3, 12, 6, 15, 3)),
];

/** A thick arrow pointing up, 40 wide and `length` high. */
export const arrow = (color: string, length = 56): Shape => [
  line(
    color,
    12,
    `M0 ${length / 2}L0 ${-length / 2 + 6}M-16 ${-length / 2 + 20}L0 ${-length / 2 + 4}L16 ${-length / 2 + 20}`,
  ),
];

/** An arrow around an upright axis, for the direction in which to turn a lid. 140 wide. */
export const turnArrow = (color: string, isClockwise: boolean): Shape => [
  place(
    [
      line(color, 10, 'M52 -16C74 -4 66 12 34 18C4 23 -34 22 -56 12'),
      fill(color, 'M-76 -2C-78 -5 -75 -8 -72 -7L-44 -2C-40 -1 -39 2 -42 5L-58 26C-60 29 -64 29 -65 25Z'),
    ],
    0,
    0,
    { scale: [isClockwise ? 1 : -1, 1] },
  ),
];

/** A thermometer with its column filled to a level from 0 to 1. 44 wide and 120 high. */
export const thermometer = (level: number, color: string = colors.chili): Shape => [
  fill(materials.steel.shade, box(-14, -60, 28, 90, 14), disc(0, 38, 22)),
  fill(colors.white, box(-10, -56, 20, 84, 10), disc(0, 38, 18)),
  fill(color, box(-5, 24 - level * 70, 10, 20 + level * 70, 5), disc(0, 38, 13)),
  line(materials.steel.shade, 3, 'M14 -40L22 -40M14 -24L19 -24M14 -8L22 -8M14 8L19 8'),
];

/** A round gauge whose hand points to a level from 0 to 1. 100 in diameter. */
export const gauge = (level: number): Shape => [
  fill(materials.graphite.base, disc(0, 0, 50)),
  fill(colors.white, disc(0, 0, 42)),
  line(colors.leaf, 8, arc(0, 0, 32, -120, -30)),
  line(colors.banana, 8, arc(0, 0, 32, -30, 50)),
  line(colors.chili, 8, arc(0, 0, 32, 50, 120)),
  place([line(colors.black, 6, 'M0 0L0 -26')], 0, 0, { turn: -120 + 240 * level }),
  fill(colors.black, disc(0, 0, 7)),
];

/** A kitchen timer whose coloured part is the remaining time, from 0 to 1. 120 in diameter. */
export const timer = (left: number): Shape => [
  fill(materials.graphite.base, box(-12, -72, 24, 16, 5), box(-5, -60, 10, 14)),
  place([fill(materials.graphite.base, box(-7, -68, 14, 14, 4))], 0, 0, { turn: 42 }),
  fill(materials.graphite.shade, disc(0, 3, 58)),
  fill(materials.graphite.base, disc(0, 0, 58)),
  fill(colors.white, disc(0, 0, 47)),
  fill(colors.orange, `${arc(0, 0, 38, 0, 360 * left)}L0 0Z`),
  line(colors.black, 6, 'M0 0L0 -34'),
  fill(colors.black, disc(0, 0, 6)),
];

/** A Wi-Fi sign, 100 wide and 76 high. */
export const wifi = (color: string, weight = 12): Shape => [
  line(color, weight, ...[20, 40, 60].map((radius) => arc(0, 34, radius, -44, 44))),
  fill(color, disc(0, 31, 8)),
];

/** A diagonal line that crosses out the sign below it. */
export const slash = (color: string = colors.chili, reach = 40): Shape => [
  line(color, 11, `M${-reach} ${-reach}L${reach} ${reach}`),
];

export const bluetooth = (color: string, weight = 9): Shape => [
  line(color, weight, 'M-22 -20L22 20L0 40L0 -40L22 -20L-22 20'),
];

export const cloud = (
  color: string = materials.silver.base,
  shade: string = materials.silver.shade,
): Shape => {
  const outline =
    'M-40 30C-62 30 -70 16 -70 4C-70 -12 -58 -22 -44 -21C-38 -42 -20 -50 -2 -48C18 -46 30 -34 32 -18C52 -20 68 -8 68 8C68 22 56 30 42 30Z';
  return [place([fill(shade, outline)], 0, 4), fill(color, outline)];
};

/** A four-pointed star, for "new" or "clean". */
export const sparkle = (color: string = colors.banana): Shape => [
  fill(color, 'M0 -20C2 -6 6 -2 20 0C6 2 2 6 0 20C-2 6 -6 2 -20 0C-6 -2 -2 -6 0 -20Z'),
];

export const ring = (radius: number, weight: number, color: string): Shape => [
  cut(color, disc(0, 0, radius), disc(0, 0, radius - weight)),
];

/** A kitchen scale with a bowl, 130 wide. */
export const scale = (load: Shape = []): Shape => [
  place(load, 0, -42),
  fill(materials.steel.shade, 'M-64 -34L64 -34C62 -6 40 6 24 6L-24 6C-40 6 -62 -6 -64 -34Z'),
  fill(materials.steel.base, 'M-64 -34L50 -34C48 -8 30 2 14 2L-24 2C-40 2 -62 -6 -64 -34Z'),
  fill(materials.steel.light, box(-68, -39, 136, 8, 4)),
  fill(materials.graphite.shade, box(-18, 4, 36, 12)),
  fill(materials.graphite.shade, box(-58, 14, 116, 44, 12)),
  fill(materials.graphite.base, box(-58, 14, 116, 39, 12)),
  fill(colors.inside, box(-34, 22, 68, 22, 5)),
  fill(
    colors.lime,
    box(-22, 30, 8, 7, 1.5),
    box(-9, 30, 8, 7, 1.5),
    box(4, 30, 8, 7, 1.5),
    box(18, 34, 5, 3, 1),
  ),
];

export const sun: Shape = [
  line(
    colors.banana,
    10,
    ...[0, 45, 90, 135, 180, 225, 270, 315].map((turn) => {
      const [x, y] = [Math.sin((turn * Math.PI) / 180), Math.cos((turn * Math.PI) / 180)];
      return `M${(x * 58).toFixed(1)} ${(y * 58).toFixed(1)}L${(x * 74).toFixed(1)} ${(y * 74).toFixed(1)}`;
    }),
  ),
  fill(colors.banana, disc(0, 0, 40)),
  fill('#FFE27A', disc(-5, -5, 30)),
];

export const chefHat: Shape = [
  fill(
    materials.white.shade,
    'M-36 8C-62 8 -70 -10 -64 -26C-58 -42 -42 -46 -32 -42C-26 -58 -12 -64 2 -64C18 -64 30 -56 34 -42C46 -46 60 -40 65 -26C70 -8 60 8 38 8L38 50C38 55 35 58 30 58L-28 58C-33 58 -36 55 -36 50Z',
  ),
  fill(
    materials.white.base,
    'M-36 4C-62 4 -70 -12 -64 -28C-58 -42 -42 -46 -32 -42C-26 -58 -12 -64 2 -64C14 -64 24 -58 28 -46C38 -46 50 -42 54 -28C58 -10 48 4 26 4L26 34L-36 34Z',
  ),
  line(materials.white.shade, 5, 'M-16 8L-16 26M4 8L4 26'),
  fill(colors.leaf, box(-36, 36, 74, 9)),
];
