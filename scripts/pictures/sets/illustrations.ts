/*
 * Composes the still illustrations for onboarding, sharing, empty pages, connections, firmware and
 * cooking from ready drawings of appliances, foods and signs. Most are built with the shared
 * `scene` and put their parts at common anchors, so that a badge or sign sits in the same spot
 * from one picture to the next. Helpers such as `viaBluetooth`, `viaCloud` and `program` produce
 * families of pictures that differ only in appliance, sign or badge. The results are plain values
 * made when the module loads, exported in two tables: `illustrations` and `heroes`.
 */
import { cooker, dehydrator, dockedProbeLooks, hub, hubAtAngle, oven, phone } from '../kit/appliances.ts';
import { arc, box, disc, fill, line, type Picture, picture, place, type Shape } from '../kit/drawing.ts';
import { chicken, drumstick, fish, plate, roast, salmon, steak, steam } from '../kit/food.ts';
import { colors, materials } from '../kit/palette.ts';
import { probe, probeLooks } from '../kit/probe.ts';
import {
  BADGE_CENTER,
  bluetoothSign,
  FLOOR_Y,
  SIGN_CENTER,
  scene,
  screens,
  small,
  withPhone,
} from '../kit/scenes.ts';
import { arrow, badges, cloud, padlock, ring, slash, sparkle, sun, thermometer, wifi } from '../kit/signs.ts';
import {
  bag,
  bell,
  bulb,
  calendar,
  chip,
  cycle,
  emptyPot,
  gift,
  hand,
  heart,
  key,
  lid,
  magnifier,
  moon,
  person,
  plane,
  pulledPlug,
  recipeCard,
  sleep,
} from '../kit/things.ts';

/**
 * Puts a badge at the common anchor. Callers change only the scale, so badges grow around the same
 * centre.
 */
const corner = (sign: Shape, scale = 1.1) => place(sign, BADGE_CENTER.x, BADGE_CENTER.y, { scale });
/**
 * The anchor for connection signs. The waves and the Bluetooth sign both go through it, which
 * keeps them centred on each other.
 */
const above = (sign: Shape, scale = 1) => place(sign, SIGN_CENTER.x, SIGN_CENTER.y, { scale });
/**
 * Takes one triple of x, y and scale for each sparkle.
 */
const sparkles = (...at: readonly (readonly [number, number, number])[]) =>
  at.map(([x, y, scale]) => place(sparkle(), x, y, { scale }));
/**
 * The arrow points up by itself, so half a turn makes it a download arrow. The turn is about its
 * own origin, which leaves it centred on a phone or chip.
 */
const down = (color: string, length?: number): Shape => [place(arrow(color, length), 0, 0, { turn: 180 })];

/** Waves to both sides of a sign, to show that it is sending. */
const waves = (color: string): Shape => [
  line(
    color,
    6,
    arc(0, 0, 40, 62, 118),
    arc(0, 0, 53, 66, 114),
    arc(0, 0, 40, 242, 298),
    arc(0, 0, 53, 246, 294),
  ),
];
/**
 * Adds the slash last so that it lies over the sign. It does not change the colour; `viaBluetooth`
 * passes a sign that is already gray.
 */
const off = (sign: Shape): Shape => [...sign, place(slash(colors.chili, 24), 0, 0)];

/**
 * Three states of one connection. Only the waiting state has waves around the sign and no badge;
 * success has the plain sign with a tick, and failure has a gray, crossed out sign. The phone's
 * screen changes to match, so a new state needs both a screen and a sign.
 */
const viaBluetooth = (appliance: Shape): Record<'wait' | 'right' | 'wrong', Picture> => ({
  wait: scene(...withPhone(appliance, screens.wait), above(waves(colors.water)), above(bluetoothSign())),
  right: scene(...withPhone(appliance, screens.right), above(bluetoothSign()), corner(badges.right)),
  wrong: scene(
    ...withPhone(appliance, screens.wrong),
    above(off(bluetoothSign(colors.gray))),
    corner(badges.wrong),
  ),
});

/** An appliance below the cloud, with the state of their connection between them. */
const viaCloud = (appliance: Shape, sign: Shape, badge?: Shape) =>
  scene(
    place(cloud(), 0, -66, { scale: 0.86 }),
    place(sign, 0, -62, { scale: 0.44 }),
    place(appliance, 0, FLOOR_Y + 10),
    ...(badge ? [corner(badge)] : []),
  );
/**
 * Sign and slash form one shape, so the 0.44 scale in `viaCloud` shrinks them together and the
 * slash still fits.
 */
const noWifi: Shape = [...wifi(colors.darkGray, 14), place(slash(colors.chili, 40), 0, 2)];
/**
 * Used both while connecting and after success; only the badge tells those two pictures apart.
 */
const foundWifi = wifi(colors.leaf, 14);

/**
 * The three states are drawn once here and given their public names in `illustrations`: `wait`,
 * for example, becomes `btConnecting`.
 */
const cookerBluetooth = viaBluetooth(small.cooker);
/**
 * Same scenes with the hub in place of the cooker, so that a change to `viaBluetooth` reaches both
 * appliances.
 */
const hubBluetooth = viaBluetooth(small.hub);
/**
 * Shows at most the first three docked probes, and is shared by the success and the error picture
 * of the hub.
 */
const wholeHub: Shape = [
  place(hubAtAngle({ probes: dockedProbeLooks.third.slice(0, 3) }), 0, 8, { scale: 0.86 }),
];

/** An appliance's firmware, with signs around it. */
const program = (sign: Shape, ...around: Shape) => scene(place(chip(sign), 0, 0, { scale: 1.25 }), ...around);

/**
 * A wider picture with a pale shape behind its content. That shape is 160 high with corners of 80,
 * so its ends are half circles. It reaches from -176 to 176, which leaves 4 on either side of the
 * 360, and is painted first so that the rest stands on it.
 */
const wide = (...shape: Shape): Picture =>
  picture(360, 212, fill(colors.mist, box(-176, -60, 352, 160, 80)), ...shape);

/**
 * The eyes are strokes only half a unit long, so they get their size from the line width of 6.
 * Angles of `arc` count clockwise from the top, so -58 to 58 is the upper part of a circle around
 * y = 24: an arch with its top at y = 10, which makes the mouth turn down.
 */
const sadFace = (color: string): Shape => [
  line(color, 6, 'M-12 -8L-12 -8.5M12 -8L12 -8.5', arc(0, 24, 14, -58, 58)),
];

/**
 * A triangle and a bar side by side on a disc, for start and stop. They span -13 to 13.5 and so
 * stay inside the radius of 20. `startStop` enlarges the whole to a radius of 32, which fits
 * within its ring of 42.
 */
const onDisplay = (color: string): Shape => [
  fill(color, disc(0, 0, 20)),
  fill(colors.white, 'M-13 -7.5L-1 0L-13 7.5Z', box(2.5, -6, 11, 12, 2)),
];

/**
 * Three wide pictures, each with its subject spread across the width. In `onboarding2` the ring on
 * the phone is a full dark circle with a lime arc of 260 degrees over it, so it looks about 72%
 * complete; the order of the two lines matters. The two arcs above the roast run from 56 to 124
 * and from 60 to 120 degrees, centred on 90, so they open to the right, towards the phone.
 */
const onboarding: Record<string, Picture> = {
  /** All kinds of kitchen appliances. */
  onboarding1: wide(
    place(dehydrator(), -112, 12, { scale: 0.68 }),
    place(small.oven, 104, 80, { scale: 1.04 }),
    place(small.cooker, 4, 84, { scale: 1.06 }),
  ),
  /** The probe in the roast sends its temperature to the phone. */
  onboarding2: wide(
    place(roast('medium'), -58, 32, { scale: 1.15 }),
    place(probe(probeLooks['TV12-PRC-02']), -8, -12, { scale: 0.82, turn: -32 }),
    line(colors.lime, 6, arc(54, -44, 20, 56, 124), arc(54, -44, 33, 60, 120)),
    place(
      phone([
        line('#39423F', 8, arc(0, 0, 22, 0, 360)),
        line(colors.lime, 8, arc(0, 0, 22, 0, 260)),
        fill(colors.white, box(-11, 36, 22, 6, 3)),
      ]),
      132,
      8,
      { scale: 1.12 },
    ),
  ),
  /** The food is ready, and the phone alerts the user. */
  onboarding3: wide(
    place(plate(steak('medium')), -52, 14, { scale: 1.12 }),
    place(steam(colors.gray, 6), -52, -70, { scale: 0.8 }),
    place(phone([place(bell(), 0, 0, { scale: 0.56 })]), 108, 8, { scale: 1.08, turn: 8 }),
  ),
};

/**
 * In `illustration3` the dashes trace a path that climbs from the phone to the plane. They start
 * 17 apart and are 8 wide, which leaves gaps of 9. The squared terms make the path steeper as it
 * goes: the first dash runs from (-80, 34) to (-72, 33), the fifth from (-12, 14.8) to (-4, 10.6).
 * The end of a dash uses the larger factor, 1.4, so that it slopes upwards too.
 */
const sharing: Record<string, Picture> = {
  /** Two users share one appliance. */
  illustration1: scene(
    place(person(colors.leaf), -56, 2, { scale: 0.88 }),
    place(person(colors.water, '#8D5A3B'), 56, 2, { scale: 0.88 }),
    place(small.cooker, 0, 92, { scale: 0.92 }),
  ),
  /** The appliance belongs to another user. */
  illustration2: scene(
    place(person(colors.water), -14, 4, { scale: 1.5 }),
    place(padlock(false, colors.orange), 54, 52, { scale: 1.2 }),
  ),
  /** The request is being sent to the owner. */
  illustration3: wide(
    place(phone(screens.wait), -128, 6, { scale: 1.02 }),
    line(
      colors.gray,
      5,
      ...[0, 1, 2, 3, 4].map(
        (i) =>
          `M${-80 + i * 17} ${(34 - i * i * 1.2).toFixed(1)}L${-72 + i * 17} ${(33 - i * i * 1.4).toFixed(1)}`,
      ),
    ),
    place(plane, 42, -22, { scale: 0.9 }),
    place(person(colors.water), 128, 24, { scale: 1.1 }),
  ),
  /** The owner has accepted. */
  illustration4: scene(
    place(small.cooker, -16, 72, { scale: 1.15 }),
    place(key(), 44, -66, { scale: 0.9, turn: -24 }),
    corner(badges.right),
  ),
};

/** Pictures for empty pages. */
const missing: Record<string, Picture> = {
  missing1: scene(
    place(plate(), 0, 4, { scale: 0.98 }),
    fill(colors.golden, disc(-12, 10, 4.2), disc(8, -6, 3.2), disc(16, 14, 3.6), disc(-4, -16, 2.6)),
  ),
  /** No appliances. */
  missing2: scene(place(pulledPlug, 0, 4, { scale: 1.05 })),
  /** No notifications. */
  missing3: scene(
    place(bell(colors.gray), -12, 14, { scale: 1.3 }),
    place(sleep(colors.water), 62, -50, { scale: 0.9 }),
  ),
  /** Nothing found. */
  missing4: scene(place(magnifier(sadFace(colors.darkGray)), -14, -14, { scale: 1.36 })),
  /** An empty list. */
  missing5: scene(place(emptyPot, 0, 30, { scale: 1.1 }), place(lid, 8, -48, { scale: 1.06, turn: 14 })),
  /** No favourites. */
  missing6: scene(
    place(recipeCard([place(steak(), 0, -4, { scale: 0.4 })]), -16, 2, { scale: 1.16, turn: -6 }),
    place(heart(), 58, 52, { scale: 0.74 }),
  ),
  /** No photo. */
  missing7: scene(
    fill(materials.white.shade, box(-76, -54, 152, 118, 14)),
    fill(colors.white, box(-76, -54, 152, 113, 14)),
    fill('#BFD9E4', box(-64, -42, 128, 89, 7)),
    fill(colors.banana, disc(36, -20, 11)),
    fill(colors.leaf, 'M-64 40L-28 -2C-25 -6 -21 -6 -18 -2L22 47L-57 47C-61 47 -64 44 -64 40Z'),
    fill(colors.palm, 'M0 47L28 14C31 11 35 11 38 14L64 40C64 44 61 47 57 47Z'),
    corner(badges.wrong),
  ),
  /** No orders. */
  missing8: scene(
    place(bag(), 0, -2, { scale: 1.28 }),
    line(colors.gray, 6, 'M-30 -86L-36 -98M-4 -90L-4 -104M22 -86L28 -98'),
  ),
};

/**
 * The three groups are spread first, so a name repeated below would replace theirs. In
 * `selectIngredient` a card's corner is its food's centre minus (39, 36): the salmon at (44, -46)
 * has its card at (5, -82). The green outline repeats that corner and the 78 by 74 size by hand,
 * as do the tick and the hand near it, so moving the salmon means moving these too. In
 * `darkLightMode` the white part is cut along a slant over the dark screen, so it must come after
 * it and before the moon and the sun.
 */
export const illustrations: Record<string, Picture> = {
  ...onboarding,
  ...sharing,
  ...missing,
  ambientTemp: scene(
    place(roast('medium'), -16, 38, { scale: 1 }),
    place(probe(probeLooks['TV12-PRC-02']), 24, 2, { scale: 0.72, turn: -34 }),
    place(steam(colors.orange, 6), 34, -62, { scale: 0.7, turn: 10 }),
    place(thermometer(0.8, colors.orange), -74, -34, { scale: 0.82 }),
  ),
  appDownload: scene(
    place(phone(down(colors.lime, 60)), 0, 0, { scale: 1.2 }),
    line(colors.lime, 9, 'M-24 50L24 50'),
  ),
  appError: scene(place(phone(sadFace(colors.gray)), 0, 0, { scale: 1.2 }), corner(badges.alert, 1.2)),
  bonappetit1: scene(
    place(plate(steak('medium')), 0, 14, { scale: 0.96 }),
    place(steam(colors.gray, 6), 0, -74, { scale: 0.72 }),
  ),
  bonappetit2: scene(
    fill(materials.steel.shade, box(-84, 46, 168, 12, 6)),
    fill(materials.steel.light, box(-84, 46, 150, 6, 3)),
    place(chicken, 0, 4, { scale: 1.08 }),
    place(sparkle(), 70, -46, { scale: 0.9 }),
    place(sparkle(), -66, -50, { scale: 0.62 }),
    place(steam(colors.gray, 6), 0, -70, { scale: 0.72 }),
  ),
  btConnecting: cookerBluetooth.wait,
  btSuccess: cookerBluetooth.right,
  btError: cookerBluetooth.wrong,
  thermoSuccessBT: hubBluetooth.right,
  thermoErrorBT: hubBluetooth.wrong,
  smartsConnecting: viaCloud(small.cooker, foundWifi),
  smartsSuccesful: viaCloud(small.cooker, foundWifi, badges.right),
  smartsFailed: viaCloud(small.cooker, noWifi, badges.wrong),
  thermoSuccessWifi: viaCloud(small.hub, foundWifi, badges.right),
  thermoErrorWifi: viaCloud(small.hub, noWifi, badges.wrong),
  thermoSuccess: scene(...wholeHub, corner(badges.right, 1.25)),
  thermoError: scene(...wholeHub, corner(badges.alert, 1.25)),
  /** More probes than the hub has nests. */
  regErrorThermo: scene(
    place(hub({ probes: dockedProbeLooks.third }), 0, 26, { scale: 0.76 }),
    place(probe(probeLooks['TV12-PRC-05-W']), -8, -66, { scale: 0.74, turn: -8 }),
    place(badges.wrong, 74, -64, { scale: 0.92 }),
  ),
  sensorFailure: scene(
    place(probe(probeLooks['TV12-PRC-03']), -6, 8, { scale: 1, turn: -40 }),
    line(colors.chili, 6, 'M-84 34L-96 26M-62 60L-60 76M-84 56L-98 62'),
    place(thermometer(0.2, colors.gray), 68, 14, { scale: 0.76 }),
    place(badges.wrong, -58, -48, { scale: 0.9 }),
  ),
  cookControl: scene(
    place(
      phone([
        ...[-32, 0, 32].flatMap((y, i) => [
          fill('#39423F', box(-22, y - 3, 44, 6, 3)),
          fill(colors.lime, box(-22, y - 3, 20 + i * 9, 6, 3), disc(-2 + i * 9, y, 7.5)),
        ]),
      ]),
      -56,
      4,
      { scale: 1 },
    ),
    place(small.cooker, 42, FLOOR_Y, { scale: 0.96 }),
  ),
  darkLightMode: scene(
    place(
      [
        fill(materials.graphite.shade, box(-38, -72, 76, 146, 14)),
        fill(materials.graphite.light, box(-38, -72, 74, 143, 14)),
        fill(colors.inside, box(-33, -66, 65, 132, 9)),
        fill(colors.white, 'M32 -57L32 57C32 62 28 66 23 66L-24 66C-29 66 -33 62 -33 57L-33 53Z'),
        place(moon(), -11, -30, { scale: 0.36 }),
        place(sun, 11, 32, { scale: 0.22 }),
      ],
      0,
      0,
      { scale: 1.25 },
    ),
  ),
  dateAccess: scene(
    place(calendar(), -6, -6, { scale: 1.18 }),
    place(key(), 56, 62, { scale: 0.86, turn: -30 }),
  ),
  firmware1: program(down(colors.lime, 40), ...sparkles([72, -66, 0.8], [-76, -54, 0.55])),
  firmware2: program(cycle(colors.orange, 15, 6), line(colors.orange, 8, arc(0, 0, 88, 0, 230))),
  firmware3: program(
    [line(colors.lime, 8, 'M-14 1L-4 11L15 -9')],
    line(colors.lime, 8, arc(0, 0, 88, 0, 360)),
  ),
  fwFailed: program(down(colors.gray, 40), corner(badges.wrong, 1.25)),
  updateFirmware: scene(
    place(small.cooker, 0, 86, { scale: 1.08 }),
    place([fill(colors.leaf, disc(0, 0, 34)), ...cycle(colors.white, 18, 6)], 0, -62),
  ),
  incompleteSetup: scene(
    place(small.cooker, -14, 64, { scale: 1.16 }),
    line(colors.lime, 9, 'M-70 88L-20 88'),
    line(colors.gray, 9, 'M2 88L22 88'),
    corner(badges.wait, 1.1),
  ),
  setupComplete: scene(
    place(small.cooker, 0, 76, { scale: 1.25 }),
    corner(badges.right, 1.2),
    ...sparkles([-78, -50, 0.9], [74, -62, 1.1], [-50, -82, 0.55], [88, -16, 0.5]),
  ),
  largeLock: scene(place(padlock(false), 0, -4, { scale: 1.75 })),
  'no-internet': scene(
    place(cloud(), 0, -8, { scale: 1.25 }),
    place(wifi(colors.gray, 14), 0, -8, { scale: 0.62 }),
    corner(badges.wrong, 1.2),
  ),
  selectIngredient: scene(
    ...(
      [
        [steak(), -44, -46],
        [salmon, 44, -46],
        [fish, -44, 36],
        [drumstick, 44, 36],
      ] as const
    ).flatMap(([food, x, y]) => [
      fill(materials.white.shade, box(x - 39, y - 36, 78, 77, 12)),
      fill(colors.white, box(x - 39, y - 36, 78, 74, 12)),
      place(food, x, y, { scale: 0.42 }),
    ]),
    line(colors.leaf, 6, box(5, -82, 78, 74, 12)),
    place(badges.right, 80, -78, { scale: 0.64 }),
    place(hand(), 56, -26, { scale: 0.84 }),
  ),
  setupWifi: scene(
    place(small.cooker, 0, 88, { scale: 1.12 }),
    place(wifi(colors.leaf, 13), 0, -62, { scale: 0.8 }),
    line(colors.gray, 7, 'M-64 -46C-70 -58 -70 -72 -64 -84M64 -46C70 -58 70 -72 64 -84'),
  ),
  smallLight: scene(
    place(bulb, 0, 8, { scale: 1.05 }),
    line(colors.banana, 7, ...[-90, -54, -18, 18, 54, 90].map((turn) => arcTick(turn))),
  ),
  smartcooker: scene(place(cooker(), 0, 12, { scale: 0.84 })),
  smartcookerSleeping: scene(
    place(
      cooker({ display: [line(colors.gray, 4, arc(-10, -4, 6, 110, 250), arc(10, -4, 6, 110, 250))] }),
      -8,
      30,
      { scale: 0.74 },
    ),
    place(sleep(colors.water), 48, -66, { scale: 0.82 }),
    place(moon(), -62, -64, { scale: 0.46 }),
  ),
  snapShare: scene(
    place(plate(steak('medium')), -8, 26, { scale: 0.86 }),
    place(
      phone([
        place(plate(steak('medium')), 0, 0, { scale: 0.38 }),
        line(
          colors.white,
          4,
          'M-24 -20L-24 -34L-10 -34M10 -34L24 -34L24 -20M24 20L24 34L10 34M-10 34L-24 34L-24 20',
        ),
        fill(colors.white, disc(0, 51, 7)),
      ]),
      40,
      -14,
      {
        scale: 0.94,
        turn: 10,
      },
    ),
    place(sparkle(), -22, -68, { scale: 0.9 }),
  ),
  startStop: scene(
    place(
      [
        fill(materials.steel.shade, box(-70, -78, 140, 140, 22)),
        fill(materials.steel.base, box(-70, -78, 140, 134, 22)),
        fill(colors.inside, box(-52, -64, 104, 108, 16)),
        place(ring(42, 6, colors.lime), 0, -12),
        place(onDisplay(colors.leaf), 0, -12, { scale: 1.6 }),
      ],
      -6,
      -8,
    ),
    place(hand(), 8, 6, { scale: 1.08 }),
  ),
  whatsNew1: scene(
    place(gift, 0, 18, { scale: 1.2 }),
    ...sparkles([-70, -60, 0.9], [68, -64, 1.1], [8, -86, 0.6]),
  ),
};

/**
 * One ray of the lamp in `smallLight`. It must remain a function declaration: the table above
 * calls it while the module loads, which works only because declarations are hoisted, whereas a
 * constant holding an arrow function would throw there. The six angles passed in lie 36 degrees
 * apart from -90 to 90, so the rays form a half circle over the bulb.
 */
function arcTick(turn: number) {
  // Degrees count clockwise from straight up, as for `arc`. The cosine is negated because y grows
  // downwards.
  const [x, y] = [Math.sin((turn * Math.PI) / 180), -Math.cos((turn * Math.PI) / 180)];
  // Runs from radius 64 to 82, around a centre 2 above the origin. For 90 degrees the result is
  // `M64.0 -2.0L82.0 -2.0`, a level ray to the right. Rounding to one decimal keeps tiny errors of
  // the sine and cosine out of the path.
  return `M${(x * 64).toFixed(1)} ${(y * 64 - 2).toFixed(1)}L${(x * 82).toFixed(1)} ${(y * 82 - 2).toFixed(1)}`;
}

/** Pictures that the `Illustration` component shows. */
export const heroes: Record<string, Picture> = {
  sentSuccess: scene(
    line(colors.gray, 6, 'M-92 54L-84 50M-70 44L-62 39M-50 31L-43 25'),
    place(plane, 14, -16, { scale: 1.16 }),
    corner(badges.right, 1.2),
  ),
  userPosition: scene(
    place(person(colors.leaf), -32, -12, { scale: 1.22 }),
    place(small.oven, 28, 88, { scale: 0.96 }),
  ),
  userNegative: scene(
    place(person(colors.gray, '#C9B8A6'), -32, -12, { scale: 1.22 }),
    place(oven({ isScreenOn: false }), 28, 45, { scale: 0.56 }),
    corner(badges.wrong, 1.1),
  ),
  probeError: scene(
    place(roast('medium'), -22, 40, { scale: 1 }),
    place(probe(probeLooks['TV12-PRC-04']), 24, 2, { scale: 0.8, turn: -38 }),
    place(badges.alert, -54, -48, { scale: 1.2 }),
  ),
};
