/*
 * Builds the animated pictures for pairing, Wi-Fi, firmware updates and docking probes in a hub.
 * Small helpers return shapes that already carry their motion, and `animatedPicture` puts them on
 * a timeline in seconds. Scenes share a layout, so that the loop, success and failure pictures of
 * a step line up. Loops end on the values they began with, while the results run once through
 * staggered steps: the sign changes, then the badge pops in, then sparkles or a shake follow.
 * Times are written by hand, so a longer step has to be checked against the picture's `seconds`.
 */
import { dockedProbeLooks, hub } from '../kit/appliances.ts';
import { arc, box, disc, fill, line, place, type Shape } from '../kit/drawing.ts';
import {
  type AnimatedPicture,
  animate,
  animatedPicture,
  draw,
  fade,
  loopBetween,
  type Motion,
  pop,
  repeat,
  shake,
} from '../kit/motion.ts';
import { colors, type Material, materials } from '../kit/palette.ts';
import { type ProbeGeneration, type ProbeLook, probe } from '../kit/probe.ts';
import {
  BADGE_CENTER,
  bluetoothSign,
  FLOOR_Y,
  pulsingRings,
  SIGN_CENTER,
  SPARKLES,
  screens,
  small,
  withPhone,
} from '../kit/scenes.ts';
import { arrow, badges, cloud, ground, slash, sparkle } from '../kit/signs.ts';
import { chip, cycle, magnifier } from '../kit/things.ts';

const badge = (sign: Shape, at: number) =>
  animate(sign, BADGE_CENTER.x, BADGE_CENTER.y, pop(at), { scale: 1.2 });
/**
 * Spots are x, y and scale. The size of a spot is passed apart from the motion, so the same keys
 * serve large and small sparkles.
 */
const sparkles = (at: number, ...spots: readonly (readonly [number, number, number])[]) =>
  spots.map(([x, y, scale], i) => {
    // Three spots from 0.7 begin at 0.7, 0.82 and 0.94. The last one settles at 1.64, just inside
    // the 1.8 seconds of `pairingSuccess`.
    const begin = at + i * 0.12;
    return animate(
      sparkle(),
      x,
      y,
      {
        scale: [
          [begin, 0, 'spring'],
          [begin + 0.4, 1],
          [begin + 0.7, 0.75],
        ],
      },
      { scale },
    );
  });
/**
 * Three dots hop one after the other. The last lands at 0.74, before the cycle of 1 second starts
 * over, and two cycles fill the 2 seconds of `callAppliance`.
 */
const waiting: Shape = [-17, 0, 17].map((x, i) =>
  animate([fill(colors.white, disc(0, 0, 5.5))], x, 4, {
    shift: repeat(
      [
        [i * 0.15, [0, 0]],
        [i * 0.15 + 0.22, [0, -11]],
        [i * 0.15 + 0.44, [0, 0]],
      ],
      1,
      2,
    ),
  }),
);

/**
 * The sign swells to 1.08 and is back at 1 after 2 seconds, so the loop restarts without a jump.
 */
const callAppliance = (appliance: Shape) =>
  animatedPicture(
    { seconds: 2, stillAtSec: 0.6 },
    ...ground(),
    place(pulsingRings(colors.water, 27, 2), SIGN_CENTER.x, SIGN_CENTER.y),
    ...withPhone(appliance, waiting),
    animate(bluetoothSign(), SIGN_CENTER.x, SIGN_CENTER.y, {
      scale: [
        [0, 1],
        [1, 1.08],
        [2, 1],
      ],
    }),
  );

/**
 * On failure, a gray sign lies under the coloured one, which fades out from 0.1 to 0.5 and reveals
 * it. The slash starts at 0.4, before the fade is over. The badge pops at 0.7 and is wrapped in a
 * second `animate` for its shake at 1.1, which keeps the turn apart from the pop.
 */
const pairing: Record<string, AnimatedPicture> = {
  pairingLoop: callAppliance(small.oven),
  hubPairingLoop: callAppliance(small.hub),
  pairingSuccess: animatedPicture(
    { seconds: 1.8 },
    ...ground(),
    ...withPhone(small.oven, [animate(screens.right, 0, 0, pop(0.1))]),
    place(bluetoothSign(), SIGN_CENTER.x, SIGN_CENTER.y),
    badge(badges.right, 0.45),
    ...sparkles(0.7, [-30, -78, 0.7], [80, -66, 0.9], [100, -20, 0.5]),
  ),
  pairingFail: animatedPicture(
    { seconds: 1.8 },
    ...ground(),
    ...withPhone(small.oven, [animate(screens.wrong, 0, 0, pop(0.1))]),
    place(bluetoothSign(colors.gray), SIGN_CENTER.x, SIGN_CENTER.y),
    animate(bluetoothSign(), SIGN_CENTER.x, SIGN_CENTER.y, fade(0.1, 0.5, 1, 0)),
    animate(slash(colors.chili, 24), SIGN_CENTER.x, SIGN_CENTER.y, draw(0.4, 0.8)),
    animate([badge(badges.wrong, 0.7)], 0, 0, { turn: shake(1.1) }),
  ),
};

/** The dot and the arcs of the Wi-Fi sign, from the inside outwards. */
const wifiParts = (color: string): Shape[] => [
  [fill(color, disc(0, 31, 8))],
  ...[20, 40, 60].map((radius) => [line(color, 14, arc(0, 34, radius, -44, 44))]),
];
/**
 * The sign is passed at full size, with its motion already applied, and is shrunk here to fit the
 * cloud.
 */
const inCloud = (appliance: Shape, ...sign: Shape): Shape => [
  ...ground(),
  place(cloud(), 0, -66, { scale: 0.86 }),
  place(sign, 0, -62, { scale: 0.44 }),
  place(appliance, 0, FLOOR_Y + 10),
];

/**
 * A translucent gray sign stays visible while the four green parts light up over it from the
 * inside, starting at 0, 0.3, 0.6 and 0.9. They hold until 1.7 and are gone at 2, as at the start.
 * Three dots rise by 26 towards the cloud, a third of a cycle apart. Their keys are turned from a
 * fraction into a shift, and the `flatMap` calls `repeat` once, on the first key, because it needs
 * the whole list. An empty list stays empty.
 */
const reachCloud = (appliance: Shape) =>
  animatedPicture(
    { seconds: 2, stillAtSec: 1.4 },
    ...inCloud(
      appliance,
      ...wifiParts('#9A9D9B8C').flat(),
      ...wifiParts(colors.leaf).map((part, i) =>
        animate(part, 0, 0, {
          opacity: [
            [i * 0.3, 0],
            [i * 0.3 + 0.2, 1, 'hold'],
            [1.7, 1],
            [2, 0],
          ],
        }),
      ),
    ),
    ...[0, 0.33, 0.66].map((begin) =>
      animate([fill(colors.leaf, disc(0, 0, 4.5))], 0, -6, {
        shift: (loopBetween(0, 1, 1, begin) ?? [])
          .map(([at, part, ease]) => [at, [0, -26 * part], ease] as const)
          .flatMap((key, _, all) => (key === all[0] ? repeat(all, 1, 2) : [])),
        opacity: repeat(loopBetween(1, 0.2, 1, begin) ?? [], 1, 2),
      }),
    ),
  );

/**
 * On failure the green parts go out from the outside inwards: the outer arc at 0, the dot from 0.3
 * to 0.45. The slash follows at 0.5, when the gray sign is left.
 */
const wifi: Record<string, AnimatedPicture> = {
  wifiLoop: reachCloud(small.oven),
  hubWifiLoop: reachCloud(small.hub),
  wifiSuccess: animatedPicture(
    { seconds: 1.8 },
    ...inCloud(small.oven, ...wifiParts(colors.leaf).map((part, i) => animate(part, 0, 0, pop(i * 0.08)))),
    badge(badges.right, 0.5),
    ...sparkles(0.75, [-84, -26, 0.7], [88, -34, 0.9], [-92, -86, 0.5]),
  ),
  wifiFail: animatedPicture(
    { seconds: 1.8 },
    ...inCloud(
      small.oven,
      ...wifiParts(colors.darkGray).flat(),
      ...wifiParts(colors.leaf).map((part, i) =>
        animate(part, 0, 0, fade((3 - i) * 0.1, (3 - i) * 0.1 + 0.15, 1, 0)),
      ),
      animate(slash(colors.chili, 40), 0, 2, draw(0.5, 0.85)),
    ),
    animate([badge(badges.wrong, 0.75)], 0, 0, { turn: shake(1.15) }),
  ),
};

const program = (sign: Shape): Shape => [...ground(), place(chip(sign), 0, 0, { scale: 1.25 })];
const down = (color: string): Shape => [place(arrow(color, 40), 0, 0, { turn: 180 })];
/**
 * Has the radius of the progress arcs, 88, so they run exactly over it.
 */
const track = line('#9A9D9B66', 8, disc(0, 0, 88));
/**
 * A closed path of four legs of 0.6 seconds. Its end at 2.4 matches the length of `checkFwLoop`;
 * change both together.
 */
const searchPath: Motion['shift'] = [
  [0, [-24, -22]],
  [0.6, [22, -26]],
  [1.2, [26, 18]],
  [1.8, [-20, 20]],
  [2.4, [-24, -22]],
];

/**
 * In `fwUpdateSuccess` the ring closes at 0.8 and the tick starts at 0.7, so the two overlap. In
 * `fwUpdateFail` the ring stops at 200 degrees at 0.6, when chip, ring and ground shake as one
 * group; the badge is outside that group and stays still. Neighbouring sparkles of
 * `fwUpdateAvailable` grow and shrink in opposite phase.
 */
const firmware: Record<string, AnimatedPicture> = {
  checkFwLoop: animatedPicture(
    { seconds: 2.4, stillAtSec: 1.2 },
    ...program(down(colors.lime)),
    animate(
      magnifier([
        fill(colors.leaf, box(-16, -10, 24, 5, 2.5), box(-16, 0, 32, 5, 2.5), box(-16, 10, 18, 5, 2.5)),
      ]),
      0,
      0,
      { shift: searchPath },
      { scale: 0.9 },
    ),
  ),
  checkFwFail: animatedPicture(
    { seconds: 1.8 },
    ...program(down(colors.gray)),
    animate(
      [place(magnifier([line(colors.chili, 8, 'M-12 -12L12 12M12 -12L-12 12')]), 0, 0, { scale: 0.9 })],
      -22,
      -20,
      {
        turn: shake(0.2),
      },
    ),
    badge(badges.wrong, 0.7),
  ),
  fwUpdateAvailable: animatedPicture(
    { seconds: 2.4, stillAtSec: 1.2 },
    ...program([
      animate(down(colors.lime), 0, 0, {
        shift: repeat(
          [
            [0, [0, -5]],
            [0.6, [0, 5]],
            [1.2, [0, -5]],
          ],
          1.2,
          2,
        ),
      }),
    ]),
    ...SPARKLES.map(([x, y, scale], i) =>
      animate(
        sparkle(),
        x,
        y,
        {
          scale: [
            [0, i % 2 ? 1 : 0.35],
            [1.2, i % 2 ? 0.35 : 1],
            [2.4, i % 2 ? 1 : 0.35],
          ],
        },
        { scale },
      ),
    ),
  ),
  fwUpdatingLoop: animatedPicture(
    { seconds: 2, stillAtSec: 0.5 },
    ...program([animate(cycle(colors.orange, 15, 6), 0, 0, { turn: loopBetween(0, 360, 2) })]),
    track,
    animate([line(colors.orange, 8, arc(0, 0, 88, 0, 110))], 0, 0, { turn: loopBetween(0, 360, 2) }),
  ),
  fwUpdateSuccess: animatedPicture(
    { seconds: 1.8 },
    ...program([animate([line(colors.lime, 8, 'M-14 1L-4 11L15 -9')], 0, 0, draw(0.7, 1.1))]),
    track,
    animate([line(colors.lime, 8, arc(0, 0, 88, 0, 360))], 0, 0, draw(0, 0.8)),
    ...sparkles(0.9, ...SPARKLES),
  ),
  fwUpdateFail: animatedPicture(
    { seconds: 1.8 },
    animate(
      [
        ...program(down(colors.gray)),
        track,
        animate([line(colors.chili, 8, arc(0, 0, 88, 0, 200))], 0, 0, draw(0, 0.6)),
      ],
      0,
      0,
      {
        turn: shake(0.6),
      },
    ),
    badge(badges.wrong, 0.75),
  ),
};

interface Hub {
  /**
   * Left out for generations 2 and 3, which then get the default of `hub`.
   */
  body?: Material;
  generation: ProbeGeneration;
  /**
   * In the order of the nests, from the top. The length also sets the number of nests and the
   * duration.
   */
  looks: readonly ProbeLook[];
}

/** Probes slide into the hub's nests, one after the other. */
function docking({ body, generation, looks }: Hub): AnimatedPicture {
  // `hub` isn't given this height, so 40, 31 and the offset of 11 have to agree with its own
  // layout. Three probes give 133, with probes at y = -40, -9 and 22 and the light at 52.5.
  const height = 40 + 31 * looks.length;
  const seconds = 1 + 0.4 * looks.length;
  return animatedPicture(
    { seconds },
    ...hub({ probes: looks.map(() => undefined), body, generation, light: colors.gray }),
    ...looks.map((look, i) => {
      // A probe starts 0.4 after the one before it and lands after 0.5, so they overlap briefly.
      // With three probes, the last lands at 1.5 and the light turns lime at 1.6; this gap of 0.1
      // holds for other counts too, as `seconds` grows by the same 0.4.
      const at = 0.2 + i * 0.4;
      return animate(
        probe(look, generation),
        0,
        11 - height / 2 + 31 * (i + 0.5),
        {
          shift: [
            [at, [60, -34], 'out'],
            [at + 0.3, [0, -12], 'in'],
            [at + 0.5, [0, 0]],
          ],
          opacity: [
            [at, 0],
            [at + 0.2, 1],
          ],
        },
        { scale: 1.01 },
      );
    }),
    animate([fill(colors.lime, disc(0, 0, 4))], -92, height / 2 - 14, pop(seconds - 0.6)),
  );
}

/**
 * The place of the word in the list gives the number of probes, so the order matters. `slice`
 * doesn't fail on a short list: it would just draw fewer nests than the name says.
 */
const hubs: Record<string, AnimatedPicture> = {
  hubSingleV1: docking({ body: materials.wood, generation: 1, looks: dockedProbeLooks.first.slice(0, 1) }),
  ...Object.fromEntries(
    ['Single', 'Double', 'Triple'].map((count, i) => [
      `hub${count}V2`,
      docking({ generation: 2, looks: dockedProbeLooks.second.slice(0, i + 1) }),
    ]),
  ),
  ...Object.fromEntries(
    ['Single', 'Double', 'Triple', 'Quad'].map((count, i) => [
      `hub${count}V3`,
      docking({ generation: 3, looks: dockedProbeLooks.third.slice(0, i + 1) }),
    ]),
  ),
};

/**
 * The four groups have no name in common. A repeated one would silently take the picture of the
 * later group.
 */
export const setupAnimations: Record<string, AnimatedPicture> = { ...pairing, ...wifi, ...firmware, ...hubs };
