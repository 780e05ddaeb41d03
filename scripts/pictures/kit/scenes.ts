import { cooker, dockedLooks, hubAtAngle, oven, phone } from './appliances.ts';
import { disc, fill, line, picture, place, type Shape } from './drawing.ts';
import { chicken } from './food.ts';
import { around, move } from './motion.ts';
import { colors } from './palette.ts';
import { bluetooth, ground } from './signs.ts';

/*
 * How scenes are put together: things stand on one floor of a round ground, a sign floats above,
 * a badge at the lower right says how it went. Still pictures and animations share these places.
 */

export const scene = (...shape: Shape) => picture(240, 240, ...ground(), ...shape);

export const FLOOR = 78;
/** Where a badge and a floating sign have their middle. */
export const BADGE = { x: 76, y: 66 } as const;
export const SIGN = { x: 22, y: -62 } as const;

/** The appliances about 130 wide, with their feet at y = 0. */
export const small = {
  cooker: [place(cooker(), 0, -56, { scale: 0.6 })],
  hub: [place(hubAtAngle({ probes: dockedLooks.third.slice(0, 3) }), 0, -31, { scale: 0.62 })],
  oven: [place(oven({ food: [place(chicken, 0, -20, { scale: 0.55 })] }), 0, -45, { scale: 0.58 })],
} satisfies Record<string, Shape>;

/** An appliance and the phone that talks to it. */
export const withPhone = (appliance: Shape, screen: Shape): Shape => [
  place(appliance, SIGN.x, FLOOR),
  place(phone(screen), -64, 22, { scale: 0.76 }),
];

/** What the phone says: waits, worked, failed. */
export const screens = {
  wait: [fill(colors.white, disc(-17, 0, 5.5), disc(0, 0, 5.5), disc(17, 0, 5.5))],
  right: [fill(colors.leaf, disc(0, 0, 23)), line(colors.white, 7, 'M-10 1L-3 8L11 -7')],
  wrong: [fill(colors.chili, disc(0, 0, 23)), line(colors.white, 7, 'M-8 -8L8 8M8 -8L-8 8')],
} satisfies Record<string, Shape>;

export const bluetoothSign = (color: string = colors.water): Shape => [
  fill(color, disc(0, 0, 27)),
  place(bluetooth(colors.white), 0, 0, { scale: 0.42 }),
];

/** Where sparkles stand around a scene, and how big. */
export const SPARKLES = [
  [-82, -52, 0.8],
  [84, -70, 0.9],
  [-54, -88, 0.5],
  [92, -10, 0.5],
] as const;

/** Expanding rings around a sign that calls. */
export const calling = (color: string, radius: number, period: number, reach = 1.8): Shape =>
  [0, 0.5].map((begin) =>
    move([line(color, 5, disc(0, 0, radius))], 0, 0, {
      scale: around(1, reach, period, begin),
      opacity: around(0.75, 0, period, begin),
    }),
  );
