/*
 * Draws the looping animations that guide the user through pairing, placing a probe and finishing.
 * The loops run for 2 to 4 seconds, and their moving parts return to the first keyframe at the
 * end, so that the restart does not show. Three of them share one probe drawing, and two share its
 * tilt. Pauses are made by repeating a value in two keyframes, so both must change together when a
 * resting position moves.
 */
import { dockedProbeLooks } from '../kit/appliances.ts';
import { arc, box, disc, fill, line, place, type Shape } from '../kit/drawing.ts';
import { roast } from '../kit/food.ts';
import { type AnimatedPicture, animate, animatedPicture, repeat } from '../kit/motion.ts';
import { colors } from '../kit/palette.ts';
import { probe } from '../kit/probe.ts';
import {
  BADGE_CENTER,
  bluetoothSign,
  FLOOR_Y,
  pulsingRings,
  SPARKLES,
  small,
  withPhone,
} from '../kit/scenes.ts';
import { badges, ground, sparkle } from '../kit/signs.ts';
import { hand } from '../kit/things.ts';

/** A finished appliance, in a loop in which only the sparkles move. */
const finished = (appliance: Shape): AnimatedPicture =>
  animatedPicture(
    { seconds: 2.4, stillAtSec: 0 },
    ...ground(),
    place(appliance, 0, FLOOR_Y - 4, { scale: 1.2 }),
    place(badges.right, BADGE_CENTER.x, BADGE_CENTER.y, { scale: 1.2 }),
    ...SPARKLES.map(([x, y, scale], i) =>
      animate(
        sparkle(),
        x,
        y,
        {
          scale: [
            [0, i % 2 ? 0.5 : 1],
            [1.2, i % 2 ? 1 : 0.5],
            [2.4, i % 2 ? 0.5 : 1],
          ],
        },
        { scale },
      ),
    ),
  );

/**
 * Degrees. The same angle turns the probe and gives the direction of `pulledOutBy`, so the probe
 * slides along its own axis and not sideways through the meat. Pulled out by 42, it is shifted by
 * about 34 to the right and 25 up.
 */
const TILT = -36;
/**
 * The second look of the docked third generation probes, drawn once and reused at different scales
 * and angles.
 */
const thirdProbe = probe(dockedProbeLooks.third[1], 3);
/** Position of a probe that has been pulled out of the roast by `out`, along its own axis. */
const pulledOutBy = (out: number): readonly [number, number] => [
  out * Math.cos((TILT * Math.PI) / 180),
  out * Math.sin((TILT * Math.PI) / 180),
];

/**
 * Waits outside until 0.5, is fully in from 1.5 to 2.7 and then slides back out by 3.2. The still
 * moment, 2, falls in the rest, so the still picture shows the probe inserted.
 */
const inserting: AnimatedPicture = animatedPicture(
  { seconds: 3.2, stillAtSec: 2 },
  place(roast('medium'), -24, 36, { scale: [1.12, 1.06] }),
  animate(
    thirdProbe,
    19,
    3,
    {
      shift: [
        [0, pulledOutBy(42)],
        [0.5, pulledOutBy(42)],
        [1.5, pulledOutBy(0)],
        [2.7, pulledOutBy(0)],
        [3.2, pulledOutBy(42)],
      ],
    },
    { scale: 0.72, turn: TILT },
  ),
);

/** A probe beside the food, with a mark at the height of the food. */
const measuring: AnimatedPicture = animatedPicture(
  { width: 240, height: 240, seconds: 3.2, stillAtSec: 2.2 },
  place(roast('medium'), -40, 62, { scale: [1, 1.1] }),
  line('#9A9D9B', 4, 'M-112 108L112 108'),
  animate(
    thirdProbe,
    72,
    26,
    {
      shift: [
        [0, [0, -44]],
        [0.8, [0, 0]],
        [2.8, [0, 0]],
        [3.2, [0, -44]],
      ],
    },
    { scale: 0.8, turn: -90 },
  ),
  animate([line(colors.orange, 5, 'M-96 16L92 16')], 0, 0, {
    draw: [
      [1, 0],
      [1.6, 1],
      [2.8, 1, 'hold'],
      [3.2, 0],
    ],
  }),
);

/** Two quick taps on the hub, which then starts to pair by Bluetooth. */
const tapping: AnimatedPicture = animatedPicture(
  { seconds: 2.4, stillAtSec: 0.3 },
  ...ground(),
  place(small.hub, 0, 36, { scale: 1.2 }),
  animate([...pulsingRings(colors.water, 27, 1.2), ...bluetoothSign()], 0, -60, {
    opacity: [
      [0, 0, 'hold'],
      [0.7, 0],
      [0.9, 1, 'hold'],
      [2.1, 1],
      [2.4, 0],
    ],
  }),
  animate(
    hand(),
    10,
    32,
    {
      shift: [
        [0, [14, 12]],
        [0.25, [0, 0]],
        [0.4, [6, 6]],
        [0.6, [0, 0]],
        [0.9, [14, 12]],
        [2.4, [14, 12]],
      ],
    },
    { scale: 0.7 },
  ),
);

/**
 * The brightest dot moves from left to right, at 0, 0.33 and 0.66 s. At 1 s the left dot is bright
 * again, as at 0, so the one-second pattern can be repeated without a jump to fill the 2 seconds.
 */
const connecting: AnimatedPicture = animatedPicture(
  { seconds: 2, stillAtSec: 0.6 },
  ...ground(),
  ...withPhone(
    small.hub,
    [-17, 0, 17].map((x, i) =>
      animate([fill(colors.white, disc(0, 0, 5.5))], x, 0, {
        opacity: repeat(
          [
            [0, i === 0 ? 1 : 0.35],
            [0.33, i === 1 ? 1 : 0.35],
            [0.66, i === 2 ? 1 : 0.35],
            [1, i === 0 ? 1 : 0.35],
          ],
          1,
          2,
        ),
      }),
    ),
  ),
);

/** The hub moves towards the food until it receives the probe's signal. */
const nearby: AnimatedPicture = animatedPicture(
  { seconds: 4, stillAtSec: 2.4 },
  ...ground(),
  place(roast('medium'), 54, 46, { scale: 0.62 }),
  place(thirdProbe, 78, 12, { scale: 0.42, turn: TILT }),
  ...[16, 30, 44].map((radius, i) =>
    animate([line(colors.lime, 6, arc(92, -14, radius, -150, -60))], 0, 0, {
      opacity: [
        [0, 0.15],
        [1.2 + i * 0.2, 0.15],
        [1.4 + i * 0.2, 1, 'hold'],
        [3.5, 1],
        [4, 0.15],
      ],
    }),
  ),
  animate(
    small.hub,
    -44,
    FLOOR_Y,
    {
      shift: [
        [0, [-26, 0]],
        [1.2, [0, 0]],
        [3.5, [0, 0]],
        [4, [-26, 0]],
      ],
    },
    { scale: 0.72 },
  ),
  fill('#9A9D9B66', box(-96, FLOOR_Y + 2, 192, 4, 2)),
);

/**
 * The keys are the public names and differ from the constants above: `nearby`, for example, is
 * exported as `hubProbeConnectivity`.
 */
export const guideAnimations: Record<string, AnimatedPicture> = {
  connecting,
  doubleTapToPair: tapping,
  hubProbeConnectivity: nearby,
  insertProbe: inserting,
  probeMeasurement: measuring,
  scFinished: finished(small.cooker),
  thermoFinished: finished(small.hub),
};
