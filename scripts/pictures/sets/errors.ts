/*
 * Draws the still pictures for errors and instructions, and keys them by model. `scene` gives them
 * a common size and ground, and small helpers put a cooker or cabinet below a sign or beside one
 * in the corner. The cooker and the dehydrator use some of the same names, such as `alert`, so
 * `under` puts the model before each name when the tables are merged. Pictures in `general` belong
 * to no model and keep their plain names.
 */
import { cooker, dehydrator, phone } from '../kit/appliances.ts';
import { box, fill, line, type Picture, picture, place, type Shape } from '../kit/drawing.ts';
import { flame, steam } from '../kit/food.ts';
import { colors, materials } from '../kit/palette.ts';
import {
  arrow,
  badges,
  gauge,
  ground,
  padlock,
  slash,
  thermometer,
  timer,
  turnArrow,
  warning,
  wifi,
} from '../kit/signs.ts';

/**
 * The ground comes first, so whatever is passed in stands on top of it.
 */
const scene = (...shape: Shape): Picture => picture(240, 240, ...ground(), ...shape);

/**
 * The slash is drawn after the arcs, to lie across them. Both states have the same origin, so
 * callers can place them alike.
 */
const wifiSign = (isOn: boolean): Shape =>
  isOn ? wifi(colors.lime) : [...wifi(colors.gray), place(slash(colors.chili, 36), 0, 2)];

/** The cooker, with room for a floating lid or a sign above it. */
const loweredCooker = (lift = 0): Shape => [place(cooker({ lift }), 0, lift ? 34 : 30, { scale: 0.74 })];
/**
 * For scenes that need no room above the lid; their sign goes in the corner instead.
 */
const largeCooker: Shape = [place(cooker(), -4, 8, { scale: 0.86 })];
/**
 * The lower right corner, as y grows downwards. Signs differ in size, so callers pass a scale to
 * balance them.
 */
const corner = (sign: Shape, scale = 1.2) => place(sign, 70, 66, { scale });
/**
 * Calls `place180`, a constant defined below. That works because `lidSigns` is first called after
 * that definition; a call further up would throw while the module loads.
 */
const lidSigns = (isUp: boolean): Shape =>
  [-40, 40].map((x) =>
    place(isUp ? arrow(colors.lime, 40) : place180(arrow(colors.orange, 40)), x, -18, { scale: 0.72 }),
  );
/**
 * Turns a shape about its own origin, here to make the upward arrow point down.
 */
const place180 = (shape: Shape): Shape => [place(shape, 0, 0, { turn: 180 })];

/**
 * One picture under two names, `closeLockLid` and `lidCloseLock`, so that they cannot drift apart.
 */
const closeLid = scene(...loweredCooker(62), ...lidSigns(false), corner(padlock(false, colors.orange), 0.86));

/**
 * Scenes with a sign above use the smaller `loweredCooker`; those with only a corner sign mostly
 * use `largeCooker`. Order matters in `unusualHeat`: the side flames are painted before the cooker
 * and the one below after it, so the cooker stands among them.
 */
const ofCooker: Record<string, Picture> = {
  alert: scene(...largeCooker, corner(badges.alert, 1.35)),
  closeLockLid: closeLid,
  lidCloseLock: closeLid,
  openLid: scene(...loweredCooker(62), ...lidSigns(true)),
  highTemp: scene(place(loweredCooker(), -20, 0), place(thermometer(1), 76, 0, { scale: 1.05 })),
  lidLock: scene(...largeCooker, corner(padlock(false), 1)),
  lidUnlocked: scene(...largeCooker, corner(padlock(true), 1)),
  lockLid: scene(
    ...loweredCooker(),
    place(turnArrow(colors.orange, true), 0, -72, { scale: 0.8 }),
    corner(padlock(false, colors.orange), 0.9),
  ),
  unlockLid: scene(
    ...loweredCooker(),
    place(turnArrow(colors.lime, false), 0, -72, { scale: 0.8 }),
    corner(padlock(true, colors.leaf), 0.9),
  ),
  sensorFail: scene(
    place(loweredCooker(), -20, 0),
    place(thermometer(0.25, colors.gray), 76, -14),
    place(badges.wrong, 76, 70, { scale: 1.1 }),
  ),
  smartCookerError: scene(
    ...loweredCooker(),
    place(steam(colors.gray, 7), 38, -72, { scale: 0.8 }),
    place(gauge(0.9), 66, 60, { scale: 0.76 }),
  ),
  tempUnusuallyHigh: scene(
    place(loweredCooker(), -20, -6),
    place(thermometer(1), 78, -12, { scale: 1 }),
    ...[-64, -20, 24].map((x) => place(flame, x, 82, { scale: 0.48 })),
  ),
  tempUnusualPreheat: scene(...largeCooker, place(gauge(0.08), 62, 58, { scale: 0.84 })),
  unusualHeat: scene(
    ...[-84, 84].map((x) => place(flame, x, 52, { scale: 0.9 })),
    ...loweredCooker(),
    place(flame, 0, 84, { scale: 0.6 }),
  ),
  wifiDisable: scene(...loweredCooker(), place(wifiSign(false), 0, -70, { scale: 0.66 })),
  wifiEnable: scene(...loweredCooker(), place(wifiSign(true), 0, -70, { scale: 0.66 })),
};

/**
 * Already scaled by 0.82. The Wi-Fi scenes place it again at 0.8, about 0.66 in total, to make
 * room for the sign above.
 */
const cabinet: Shape = [place(dehydrator(), 0, 0, { scale: 0.82 })];
const ofDehydrator: Record<string, Picture> = {
  alert: scene(...cabinet, corner(badges.alert, 1.35)),
  unusualHeat: scene(...cabinet, ...[-82, 82].map((x) => place(flame, x, 48, { scale: 0.9 }))),
  wifiDisable: scene(place(cabinet, 0, 24, { scale: 0.8 }), place(wifiSign(false), 0, -78, { scale: 0.62 })),
  wifiEnable: scene(place(cabinet, 0, 24, { scale: 0.8 }), place(wifiSign(true), 0, -78, { scale: 0.62 })),
};

/**
 * One row of the checklist, with `y` as its middle: for y = -40 the box reaches from -51 to -29.
 * An open row has a pale box without a tick and a shorter bar, 44 instead of 56.
 */
const step = (y: number, isDone: boolean): Shape => [
  fill(isDone ? colors.leaf : '#D5D7D7', box(-46, y - 11, 22, 22, 7)),
  ...(isDone ? [line(colors.white, 4, `M-40 ${y}L-36 ${y + 4}L-30 ${y - 4}`)] : []),
  fill(isDone ? colors.gray : '#D5D7D7', box(-12, y - 4, isDone ? 56 : 44, 8, 4)),
];

/**
 * Drawn twice in `unexpected`: first 6 lower in a darker colour, so that a rim shows below the
 * white.
 */
const eggWhite =
  'M-88 58C-92 40 -60 40 -50 32C-30 18 -6 28 14 26C42 22 50 38 72 42C94 46 92 66 70 68C46 72 34 64 10 70C-20 76 -40 66 -58 70C-74 72 -86 68 -88 58Z';

/**
 * In `completeStep` two rows are ticked and the third is open, at y = -40, -4 and 32, so the
 * spacing is 36.
 */
const general: Record<string, Picture> = {
  completeStep: scene(
    fill(materials.white.shade, box(-62, -74, 124, 152, 14)),
    fill(colors.white, box(-62, -74, 124, 147, 14)),
    fill(materials.graphite.base, box(-26, -84, 52, 20, 8)),
    ...step(-40, true),
    ...step(-4, true),
    ...step(32, false),
    corner(badges.wait, 1.2),
  ),
  timerRunning: scene(place(timer(0.62), 0, 8, { scale: 1.25 })),
  unexpected: scene(
    place([fill('#CFC6B4', eggWhite)], 0, 6),
    fill('#FFFDF6', eggWhite),
    fill(
      colors.banana,
      'M-30 48C-30 34 -14 30 0 30C14 30 28 36 28 48C28 58 14 62 0 62C-14 62 -30 60 -30 48Z',
    ),
    fill('#FFE27A', 'M-20 44C-18 38 -8 36 0 37C-6 40 -14 42 -16 47C-18 50 -21 48 -20 44Z'),
    place(
      [fill('#CFA57A', 'M-34 -4L-22 8L-12 -6L0 8L12 -6L22 8L34 -4C34 20 20 34 0 34C-20 34 -34 20 -34 -4Z')],
      -46,
      -20,
      { turn: 24 },
    ),
    place(
      [
        fill(
          '#E6C196',
          'M-34 10L-22 -2L-12 12L0 -2L12 12L22 -2L34 10C34 -22 18 -44 0 -44C-18 -44 -34 -22 -34 10Z',
        ),
      ],
      40,
      -22,
      { turn: 26 },
    ),
    place(badges.alert, 74, -62, { scale: 1.05 }),
  ),
  wifiDisable: scene(place(phone(), 0, 6, { scale: 1.15 }), place(wifiSign(false), 0, 4, { scale: 0.58 })),
  wifiEnable: scene(place(phone(), 0, 6, { scale: 1.15 }), place(wifiSign(true), 0, 4, { scale: 0.58 })),
  warning: scene(place(warning, 0, -8, { scale: 1.08 })),
};

/**
 * For example, `alert` of the dehydrator becomes `TP24-SQ-WIFI/alert`.
 */
const under = (model: string, pictures: Record<string, Picture>) =>
  Object.fromEntries(Object.entries(pictures).map(([name, drawn]) => [`${model}/${name}`, drawn]));

export const errors: Record<string, Picture> = {
  ...general,
  ...under('TP21-6-WIFI', ofCooker),
  ...under('TP24-SQ-WIFI', ofDehydrator),
};
