/*
 * Draws the moving pictures of the app and merges them with three imported sets into the single
 * table `animations`. Its pictures are plain values built once, when the module loads: shapes are
 * placed or animated around the middle of the picture and handed to `animatedPicture` with a
 * length in seconds. Keyframe times are seconds within that length, so a changed length means
 * changed keyframes too. The sets are spread in order, and a name found in two of them keeps the
 * picture from the later set.
 */
import { phone } from '../kit/appliances.ts';
import { arc, box, disc, fill, line, place, type Shape } from '../kit/drawing.ts';
import { bread, drumstick, egg, fish, steak } from '../kit/food.ts';
import {
  type AnimatedPicture,
  animate,
  animatedPicture,
  draw,
  loopBetween,
  pop,
  shake,
} from '../kit/motion.ts';
import { colors } from '../kit/palette.ts';
import { BADGE_CENTER, FLOOR_Y, pulsingRings, SPARKLES, small } from '../kit/scenes.ts';
import { arrow, badges, ground, sparkle, warning } from '../kit/signs.ts';
import { carrot, leek, magnifier } from '../kit/things.ts';
import { confetti } from './confetti.ts';
import { guideAnimations } from './guideAnimations.ts';
import { brandMark, groceryBags } from './screens.ts';
import { setupAnimations } from './setupAnimations.ts';

/** Foods that hop one after the other from the phone into the bag or basket. */
const hopping = (foods: readonly (readonly [Shape, number])[]): Shape =>
  foods.map(([food, scale], i) => {
    // Foods start 0.7 s apart but need 0.8 s to land, so the next one leaves just before the last
    // arrives. With three foods the starts are 0, 0.7 and 1.4, and the last lands at 2.2, well
    // before the shared fade at 2.9.
    const at = i * 0.7;
    // Landing places for three foods are -22, 0 and 22; a fourth would land at 44, off the centre.
    const x = (i - 1) * 22;
    // Opacity is 0 at the start and 1 a thirtieth of a second later, so a waiting food does not
    // show over the phone. It reaches 0 again at 3.2, the end of the loop in `transfer`, which
    // hides the jump back.
    return animate(
      food,
      0,
      0,
      {
        shift: [
          [at, [-112, -24], 'out'],
          [at + 0.4, [-52 + x / 2, -92], 'in'],
          [at + 0.8, [x, -34]],
        ],
        scale: [
          [at, 0.2],
          [at + 0.3, 1],
        ],
        opacity: [
          [at, 0, 'hold'],
          [at + 1 / 30, 1, 'hold'],
          [2.9, 1],
          [3.2, 0],
        ],
      },
      { scale },
    );
  });
/**
 * The still moment, 2.7, lies between the last landing (2.2) and the fade (2.9), so the bag is
 * shown full. The phone is drawn after the carrier and thus covers foods that overlap it.
 */
const transfer = (carrier: Shape) =>
  animatedPicture(
    { seconds: 3.2, stillAtSec: 2.7 },
    ...ground(),
    place(carrier, 38, 30, { scale: 1.04 }),
    place(
      phone([
        fill(colors.leaf, disc(0, 0, 22)),
        place(arrow(colors.white, 30), 0, 0, { turn: 90, scale: 0.9 }),
      ]),
      -74,
      24,
      { scale: 0.8 },
    ),
  );
/**
 * Three foods per bag, as the timing and the landing places in `hopping` expect.
 */
const shopping: Record<string, AnimatedPicture> = {
  appTransferInstacart: transfer(
    groceryBags.instacart(
      hopping([
        [carrot, 0.8],
        [leek, 0.8],
        [egg, 0.9],
      ]),
    ),
  ),
  appTransferWalmart: transfer(
    groceryBags.walmart(
      hopping([
        [bread, 0.5],
        [fish, 0.4],
        [leek, 0.8],
      ]),
    ),
  ),
};

/**
 * A ring grows from radius 5 to 11.5, which just fits the 24 wide picture of `pulsingDot`. It
 * restarts at the size of the solid dot, which is drawn last and hides the jump. `period` must
 * equal the length of the picture.
 */
const live = (period: number): Shape => [
  ...[0, 0.5].map((begin) =>
    animate([fill(colors.lime, disc(0, 0, 5))], 0, 0, {
      scale: loopBetween(1, 2.3, period, begin),
      opacity: loopBetween(0.6, 0, period, begin),
    }),
  ),
  fill(colors.lime, disc(0, 0, 5)),
];

/**
 * Loops here end as they began. In `liveProbe` the outer arc runs 0.3 s behind the inner one: they
 * peak at 0.4 and 0.7, and both are faint again by 1.4 of 1.8 s.
 */
const signals: Record<string, AnimatedPicture> = {
  pulsingDot: animatedPicture({ width: 24, height: 24, seconds: 1.8, stillAtSec: 0 }, ...live(1.8)),
  liveProbe: animatedPicture(
    { width: 48, height: 48, seconds: 1.8, stillAtSec: 0.7 },
    place([line(colors.gray, 4.5, 'M-25 0L2 0'), fill(colors.lime, box(0, -6, 19, 12, 6))], -1, 3, {
      turn: -45,
    }),
    ...[11, 17].map((radius, i) =>
      animate([line(colors.lime, 3.5, arc(5, -3, radius, -20, -70), arc(5, -3, radius, 110, 160))], 0, 0, {
        opacity: [
          [i * 0.3, 0.15],
          [i * 0.3 + 0.4, 1],
          [i * 0.3 + 1.1, 0.15],
        ],
      }),
    ),
  ),
  loading: animatedPicture(
    { width: 48, height: 48, seconds: 1, stillAtSec: 0 },
    line('#9A9D9B4D', 5, disc(0, 0, 19)),
    animate([line(colors.lime, 5, arc(0, 0, 19, 0, 100))], 0, 0, { turn: loopBetween(0, 360, 1) }),
  ),
  torvelLoading: animatedPicture(
    { width: 120, height: 120, seconds: 1.6, stillAtSec: 0 },
    ...pulsingRings(colors.lime, 34, 1.6, 1.6).slice(0, 1),
    animate(
      brandMark,
      0,
      0,
      {
        shift: [
          [0, [0, 0]],
          [0.5, [0, -7]],
          [0.9, [0, 4], 'out'],
          [1.6, [0, 0]],
        ],
      },
      { scale: 0.8 },
    ),
  ),
};

/**
 * In `searchEmpty` the foods lie at x = -68, -2 and 64, and the magnifier stops at these same
 * positions, so a new spacing must be made in both places. The `failed` strokes follow each other,
 * 0.35 to 0.55 and 0.55 to 0.75, after the disc has begun to pop in. `error` nests two animations
 * so that the pop and the later shake keep separate timings.
 */
const general: Record<string, AnimatedPicture> = {
  setupComplete: animatedPicture(
    { seconds: 2.4, stillAtSec: 0 },
    ...ground(),
    place(small.oven, 0, FLOOR_Y - 4, { scale: 1.3 }),
    animate(
      badges.right,
      BADGE_CENTER.x,
      BADGE_CENTER.y,
      {
        scale: [
          [0, 1],
          [0.4, 1.1],
          [0.9, 1],
        ],
      },
      { scale: 1.2 },
    ),
    ...SPARKLES.map(([x, y, scale], i) =>
      animate(
        sparkle(),
        x,
        y,
        {
          scale: [
            [0, i % 2 ? 0.6 : 1],
            [1.2, i % 2 ? 1 : 0.6],
            [2.4, i % 2 ? 0.6 : 1],
          ],
          turn: [
            [0, 0],
            [1.2, 20],
            [2.4, 0],
          ],
        },
        { scale },
      ),
    ),
  ),
  searchEmpty: animatedPicture(
    { width: 240, height: 120, seconds: 4, stillAtSec: 1 },
    ...([steak(), fish, drumstick] as const).map((food, i) => place(food, -68 + i * 66, 4, { scale: 0.42 })),
    animate(
      magnifier([], '#E7F3F040'),
      0,
      -4,
      {
        shift: [
          [0, [-68, 0]],
          [0.6, [-68, 0]],
          [1.3, [-2, 6]],
          [1.9, [-2, 6]],
          [2.6, [64, 0]],
          [3.2, [64, 0]],
          [4, [-68, 0]],
        ],
      },
      { scale: 0.66 },
    ),
  ),
  successCheck: animatedPicture(
    { width: 120, height: 120, seconds: 1 },
    animate([fill(colors.leaf, disc(0, 0, 46))], 0, 0, pop(0)),
    animate([line(colors.white, 11, 'M-20 2L-6 16L22 -14')], 0, 0, draw(0.35, 0.7)),
  ),
  failed: animatedPicture(
    { width: 120, height: 120, seconds: 1.2 },
    animate([fill(colors.chili, disc(0, 0, 46))], 0, 0, pop(0)),
    animate([line(colors.white, 11, 'M-16 -16L16 16')], 0, 0, draw(0.35, 0.55)),
    animate([line(colors.white, 11, 'M16 -16L-16 16')], 0, 0, draw(0.55, 0.75)),
  ),
  error: animatedPicture(
    { width: 120, height: 120, seconds: 1.2 },
    animate([animate(warning, 0, -2, pop(0), { scale: 0.68 })], 0, 0, { turn: shake(0.5) }),
  ),
};

/** All animations, by the names that the screens use. */
export const animations: Record<string, AnimatedPicture> = {
  ...shopping,
  ...confetti,
  ...setupAnimations,
  ...guideAnimations,
  ...signals,
  ...general,
};
