import { cooker, dockedProbeLooks, hubAtAngle, oven, phone } from './appliances.ts';
import { disc, fill, line, picture, place, type Shape } from './drawing.ts';
import { chicken } from './food.ts';
import { animate, loopBetween } from './motion.ts';
import { colors } from './palette.ts';
import { bluetooth, ground } from './signs.ts';

/*
 * Layout of all scenes: objects stand on a round ground, a sign floats above them, and a badge at the lower right shows
 * the outcome. Still pictures and animations use the same positions.
 */

export const scene = (...shape: Shape) => picture(240, 240, ...ground(), ...shape);

export const FLOOR_Y = 78;
/** Centres of the badge and of the floating sign. */
export const BADGE_CENTER = { x: 76, y: 66 } as const;
export const SIGN_CENTER = { x: 22, y: -62 } as const;

/** Appliances about 130 wide, with their feet at y = 0. */
export const small = {
  cooker: [place(cooker(), 0, -56, { scale: 0.6 })],
  hub: [place(hubAtAngle({ probes: dockedProbeLooks.third.slice(0, 3) }), 0, -31, { scale: 0.62 })],
  oven: [place(oven({ food: [place(chicken, 0, -20, { scale: 0.55 })] }), 0, -45, { scale: 0.58 })],
} satisfies Record<string, Shape>;

export const withPhone = (appliance: Shape, screen: Shape): Shape => [
  place(appliance, SIGN_CENTER.x, FLOOR_Y),
  place(phone(screen), -64, 22, { scale: 0.76 }),
];

/** Signs on the phone's screen: waiting, succeeded, failed. */
export const screens = {
  wait: [fill(colors.white, disc(-17, 0, 5.5), disc(0, 0, 5.5), disc(17, 0, 5.5))],
  right: [fill(colors.leaf, disc(0, 0, 23)), line(colors.white, 7, 'M-10 1L-3 8L11 -7')],
  wrong: [fill(colors.chili, disc(0, 0, 23)), line(colors.white, 7, 'M-8 -8L8 8M8 -8L-8 8')],
} satisfies Record<string, Shape>;

export const bluetoothSign = (color: string = colors.water): Shape => [
  fill(color, disc(0, 0, 27)),
  place(bluetooth(colors.white), 0, 0, { scale: 0.42 }),
];

/** Positions and sizes of the sparkles around a scene. */
export const SPARKLES = [
  [-82, -52, 0.8],
  [84, -70, 0.9],
  [-54, -88, 0.5],
  [92, -10, 0.5],
] as const;

/** Expanding rings around a sign, to show that it is sending a signal. */
export const pulsingRings = (color: string, radius: number, period: number, reach = 1.8): Shape =>
  [0, 0.5].map((begin) =>
    animate([line(color, 5, disc(0, 0, radius))], 0, 0, {
      scale: loopBetween(1, reach, period, begin),
      opacity: loopBetween(0.75, 0, period, begin),
    }),
  );
