/*
 * Makes two confetti showers from a seed, a list of pieces, a count and a length in seconds.
 * `rain` draws its random values from one `dice` sequence, so the order of those calls is part of
 * the result: one more call changes the pieces after it.
 */
import { box, disc, fill, type Shape } from '../kit/drawing.ts';
import { type AnimatedPicture, animate, animatedPicture, type Motion } from '../kit/motion.ts';
import { colors, materials } from '../kit/palette.ts';

const WIDTH = 640;
const HEIGHT = 1100;

/** Returns random numbers that are the same in each run, so that the files only change with the code. */
function dice(seed: number) {
  let state = seed;
  return (from: number, to: number) => {
    // A Lehmer generator. The seed must not be 0 or a multiple of the modulus, or the state would
    // stay 0. The products stay far below 2^53, so they are exact.
    state = (state * 16807) % 2147483647;
    return from + (to - from) * (state / 2147483647);
  };
}

/** Pieces that fall through the picture, sway and flip. */
function rain(seed: number, pieces: readonly Shape[], count: number, seconds: number): Shape {
  const between = dice(seed);
  return Array.from({ length: count }, (_, i) => {
    // Starts are spread over the first 42% of the time.
    const start = (i / count) * seconds * 0.42;
    // The cap matters for late pieces: in 67 / 24 s the last starts at about 1.16, and a fall of
    // 1.65 would overrun the 2.79 s.
    const end = Math.min(seconds, start + between(1.3, 1.65));
    const half = (end - start) / 2;
    const sway = between(-46, 46);
    const rotation = between(-400, 400);
    // Five keyframes at quarters of the fall mirror the piece top to bottom and back, ending
    // upright.
    const flips: Motion['scale'] = [0, 1, 2, 3, 4].map((step) => [
      start + (half * step) / 2,
      [1, step % 2 ? -1 : 1],
    ]);
    const piece = animate(
      pieces[i % pieces.length] ?? [],
      0,
      0,
      {
        shift: [
          [start, [-sway, 0]],
          [start + half, [sway, 0]],
          [end, [-sway, 0]],
        ],
        turn: [
          [start, 0, 'linear'],
          [end, rotation],
        ],
        scale: flips,
      },
      { turn: between(0, 360), scale: between(1.1, 1.9) },
    );
    // Horizontal position. Pieces that start one after the other are far apart.
    const x = (((i * 0.618) % 1) - 0.5) * WIDTH * 1.04;
    // Falling is a separate outer animation, so it stays linear while the sway inside has its own
    // easing. It runs from 30 above the picture to 30 below.
    return animate([piece], x, 0, {
      shift: [
        [start, [0, -HEIGHT / 2 - 30], 'linear'],
        [end, [0, HEIGHT / 2 + 30]],
      ],
    });
  });
}

const strips = [colors.lime, colors.orange, colors.banana, colors.chili, colors.water, colors.prune].flatMap(
  (color, i): Shape[] => [
    [fill(color, box(-11, -6, 22, 12, 2))],
    [fill(color, i % 2 ? disc(0, 0, 8) : box(-4, -15, 8, 30, 4))],
  ],
);

const star = 'M0 -17L4.6 -5.8L16.2 -5.3L7.2 2.2L10 13.8L0 7.4L-10 13.8L-7.2 2.2L-16.2 -5.3L-4.6 -5.8Z';
const { navy, red, white } = materials;
const party = [navy.light, red.base, white.base, colors.banana].flatMap((color): Shape[] => [
  [fill(color, star)],
  [fill(color, box(-4.5, -16, 9, 32, 4.5))],
  [fill(color, star)],
]);

export const confetti: Record<string, AnimatedPicture> = {
  cookComplete: animatedPicture(
    { width: WIDTH, height: HEIGHT, seconds: 67 / 24, rate: 24, stillAtSec: 1.2 },
    ...rain(20, strips, 96, 67 / 24),
  ),
  cookComplete250Confetti: animatedPicture(
    { width: WIDTH, height: HEIGHT, seconds: 70 / 30, stillAtSec: 1 },
    ...rain(250, party, 96, 70 / 30),
  ),
};
