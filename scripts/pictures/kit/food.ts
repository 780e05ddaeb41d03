/*
 * Holds the food drawings as layered vector shapes, painted from first to last: the dark outside
 * comes first and smaller, lighter areas cover its middle, so the uncovered edge reads as crust,
 * skin or shadow. Foods without options are constants that many scenes can share, because `place`
 * wraps a shape without changing it. Those with a choice of doneness, colour or content are
 * functions and have to be called. Sizes and undersides differ between foods, so check the
 * coordinates before putting one on a surface.
 */
import { arc, disc, fill, line, oval, place, type Shape } from './drawing.ts';
import { colors, materials } from './palette.ts';

/* Foods are centred on their origin and about 140 wide. Those that lie on something have their underside at y = 40. */

export type Doneness = 'rare' | 'medium' | 'well';
/**
 * Colour of the innermost layer in `steak` and `roast`. The `Record` type makes a new doneness
 * fail to compile until it has a colour here.
 */
const centres: Record<Doneness, string> = { rare: colors.rare, medium: colors.pink, well: '#B98068' };

/**
 * `steak` fills this one outline four times, at scales 1, 0.93, 0.83 and 0.68. An edge 70 from the
 * origin thus moves to about 65, 58 and 48, which gives the rings of crust, fat and meat. Scaling
 * shrinks towards the origin, so the outline has to stay around it; the small offsets keep the
 * rings from looking even.
 */
const steakOutline =
  'M-66 -4C-70 -34 -40 -52 -8 -48C18 -45 26 -34 44 -32C64 -30 76 -14 72 8C68 32 44 36 22 36C0 36 -6 48 -30 44C-54 40 -63 20 -66 -4Z';

/** A steak, cut through: crust, fat and a centre that shows its doneness. */
export const steak = (doneness: Doneness = 'rare'): Shape => [
  fill(colors.crust, steakOutline),
  place([fill(colors.fat, steakOutline)], 0, -2, { scale: 0.93 }),
  place([fill(colors.meat, steakOutline)], 1, -1, { scale: 0.83 }),
  place([fill(centres[doneness], steakOutline)], 2, -1, { scale: 0.68 }),
  line(
    '#FFFFFF73',
    3.4,
    'M-30 -16C-20 -24 -8 -22 0 -14',
    'M10 8C22 2 34 4 42 -2',
    'M-28 16C-20 10 -10 12 -4 18',
  ),
  fill(colors.bone, disc(-38, 2, 8)),
  fill('#E5CFB2', disc(-38, 2, 3.4)),
];

/** A roast, cut lengthwise. Its underside is at y = 40. */
export const roast = (doneness: Doneness = 'medium'): Shape => [
  fill(
    colors.crust,
    'M-72 12C-74 -26 -38 -42 4 -42C46 -42 74 -22 73 10C72 32 56 40 30 40L-36 40C-58 40 -71 32 -72 12Z',
  ),
  fill(
    colors.meat,
    'M-64 12C-65 -20 -34 -35 4 -35C42 -35 66 -17 65 10C64 27 52 33 28 33L-34 33C-54 33 -63 27 -64 12Z',
  ),
  fill(
    centres[doneness],
    'M-50 10C-50 -11 -28 -23 4 -23C35 -23 52 -11 51 8C50 19 41 23 24 23L-28 23C-43 23 -50 19 -50 10Z',
  ),
];

/**
 * The bone comes first so that the meat hides its inner end at 26 28. Its two knobs reach down to
 * y = 68, lower than the meat at about 40, so a scene that lays it on a surface must allow for
 * them. The middle tone stops short of the dark one along the underside, which leaves a shadow
 * there.
 */
export const drumstick: Shape = [
  line(colors.bone, 13, 'M26 28L54 50'),
  fill(colors.bone, disc(62, 50, 9), disc(54, 59, 9)),
  fill(
    colors.goldenDark,
    'M-62 -22C-62 -52 -36 -62 -10 -54C20 -45 34 -18 40 14C42 28 38 38 28 40C16 42 2 34 -18 28C-46 20 -62 4 -62 -22Z',
  ),
  fill(
    colors.golden,
    'M-62 -24C-62 -53 -36 -62 -10 -54C18 -45 32 -20 38 8C32 24 10 20 -10 16C-40 10 -60 0 -62 -24Z',
  ),
  fill(
    colors.goldenLight,
    'M-50 -26C-50 -42 -36 -50 -20 -47C-34 -42 -42 -34 -43 -20C-44 -14 -50 -18 -50 -26Z',
  ),
];

/**
 * Faces left. Tail and fin are painted before the body because their roots lie inside it: the tail
 * starts at x = 40, while the body reaches 52. The curved lines follow the paler belly, since the
 * longest one runs down to y = 22 and would otherwise be cut off. The pupil sits 1 left of the
 * eye's middle, towards the mouth.
 */
export const fish: Shape = [
  fill(colors.fishDark, 'M40 0C54 -8 60 -24 78 -28C74 -10 74 10 78 28C60 24 54 8 40 0Z'),
  fill(colors.fishDark, 'M-12 -26C-4 -42 18 -42 26 -28L10 -16Z'),
  fill(
    colors.fish,
    'M-74 2C-56 -24 -28 -32 -2 -30C22 -28 38 -14 52 0C38 16 20 30 -4 31C-32 32 -58 24 -74 2Z',
  ),
  fill('#B9D8E2', 'M-68 9C-44 16 -6 18 42 9C28 22 14 30 -4 31C-30 32 -54 26 -68 9Z'),
  line(
    colors.fishDark,
    4,
    'M-38 -18C-28 -6 -28 10 -38 22',
    'M-12 -12C-6 -6 -6 2 -12 8',
    'M8 -10C14 -4 14 4 8 10',
  ),
  fill(colors.white, disc(-52, -4, 6)),
  fill(colors.black, disc(-53, -4, 3)),
];

/**
 * The gray skin reaches y = 40 and the flesh over it only 32, so a strip of 8 stays visible as the
 * underside. The pale lines end at 24, inside the flesh, because nothing would trim them at its
 * edge.
 */
export const salmon: Shape = [
  fill('#7E8B8A', 'M-70 12C-70 32 -56 40 -40 40L46 40C64 40 72 30 70 14Z'),
  fill(
    colors.salmon,
    'M-70 10C-70 -18 -48 -32 -14 -34C24 -36 66 -22 71 6C72 24 62 32 44 32L-42 32C-60 32 -70 26 -70 10Z',
  ),
  line(
    colors.salmonLine,
    4,
    'M-44 -18C-32 -6 -32 10 -40 24',
    'M-16 -26C-4 -10 -4 10 -12 24',
    'M14 -26C26 -10 26 10 18 24',
    'M42 -18C52 -6 52 10 44 24',
  ),
];

/** A whole roast chicken from the side. Its underside is at y = 40. */
export const chicken: Shape = [
  fill(
    colors.goldenDark,
    'M-66 14C-72 -20 -40 -44 0 -42C40 -40 70 -18 66 16C64 34 48 40 24 40L-30 40C-54 40 -63 32 -66 14Z',
  ),
  fill(
    colors.golden,
    'M-66 10C-70 -22 -40 -44 0 -42C40 -40 68 -20 66 8C52 26 24 28 0 28C-28 28 -54 26 -66 10Z',
  ),
  line(colors.bone, 9, 'M52 18L74 6'),
  fill(colors.bone, disc(78, 1, 6), disc(81, 8, 6)),
  fill(colors.goldenLight, 'M4 4C10 -16 34 -20 50 -6C60 4 62 16 54 22C40 32 0 28 4 4Z'),
  fill(colors.goldenLight, 'M-52 -8C-48 -24 -30 -34 -12 -34C-28 -28 -38 -18 -42 -6C-44 0 -54 0 -52 -8Z'),
];

/**
 * The crumb repeats the crust's outline about 8 further in: 38 against 46 at the sides, and 36
 * against 44 at the bottom. The underside is therefore at y = 44, not 40. The five pores share one
 * path, as they have the same colour and don't overlap.
 */
export const bread: Shape = [
  fill(
    colors.goldenDark,
    'M-46 -6C-62 -16 -58 -46 -28 -46L28 -46C58 -46 62 -16 46 -6L46 34C46 40 42 44 36 44L-36 44C-42 44 -46 40 -46 34Z',
  ),
  fill(
    colors.crumb,
    'M-38 -11C-50 -18 -48 -38 -26 -38L26 -38C48 -38 50 -18 38 -11L38 32C38 35 37 36 34 36L-34 36C-37 36 -38 35 -38 32Z',
  ),
  fill('#EBCB8F', disc(-16, -16, 3.4), disc(12, -22, 3), disc(20, 6, 3.6), disc(-20, 16, 3), disc(0, 0, 2.6)),
];

/** Half a bagel with its cut side up, seen from above at an angle. */
export const bagel: Shape = [
  fill(colors.goldenDark, 'M-74 2L74 2C74 32 42 48 0 48C-42 48 -74 32 -74 2Z'),
  fill(colors.golden, oval(0, 2, 74, 40)),
  fill(colors.crumb, oval(0, 0, 65, 33)),
  fill(
    '#EBCB8F',
    oval(-40, -8, 5, 3),
    oval(-20, 18, 5, 3),
    oval(32, 14, 6, 3),
    oval(42, -8, 4, 2.4),
    oval(10, -22, 5, 2.6),
    oval(-22, -20, 3.6, 2),
  ),
  fill(colors.goldenDark, oval(0, -1, 19, 9)),
  fill('#8E4F16', 'M-17 2C-12 -4 12 -4 17 2C12 10 -12 10 -17 2Z'),
];

/**
 * Only 54 wide and 68 high, so it is small beside the other foods unless a scene scales it. The
 * lighter layer is shifted up and to the left: it leaves 7 of the darker shell on the right but 3
 * on the left, which makes the egg look round.
 */
export const egg: Shape = [
  fill('#E4C9A8', 'M0 -34C18 -34 27 -8 27 8C27 24 16 34 0 34C-16 34 -27 24 -27 8C-27 -8 -18 -34 0 -34Z'),
  fill('#F3DFC6', 'M-3 -31C10 -30 20 -8 20 6C20 20 8 28 -4 28C-16 28 -24 20 -24 8C-24 -8 -14 -32 -3 -31Z'),
];

/** A plate with a knife and a fork. */
export const plate = (food: Shape = []): Shape => [
  fill(materials.steel.shade, disc(0, 3, 62)),
  fill(materials.white.base, disc(0, 0, 62)),
  fill(colors.white, disc(0, 0, 44)),
  line(materials.white.shade, 2, arc(0, 0, 44, 0, 360)),
  place(food, 0, 0, { scale: 0.5 }),
  line(
    materials.steel.shade,
    6,
    'M-88 0L-88 56M-98 -48L-98 -24C-98 -10 -78 -10 -78 -24L-78 -48M-88 -48L-88 0',
  ),
  line(materials.steel.shade, 6, 'M86 56L86 -48C100 -40 102 -10 98 8L86 8'),
];

/** A flame, 60 wide and 80 high. */
export const flame: Shape = [
  fill(
    colors.chili,
    'M2 -42C8 -24 30 -16 30 10C30 30 16 40 0 40C-18 40 -30 28 -30 8C-30 -4 -24 -12 -18 -20C-15 -12 -12 -8 -6 -6C-8 -20 -6 -32 2 -42Z',
  ),
  fill(
    colors.orange,
    'M2 -14C6 -4 20 2 20 18C20 32 10 38 0 38C-12 38 -20 30 -20 18C-20 12 -17 6 -13 2C-11 8 -8 10 -4 10C-5 0 -3 -8 2 -14Z',
  ),
  fill(colors.banana, 'M1 12C4 18 10 20 10 27C10 34 5 37 0 37C-6 37 -10 33 -10 27C-10 20 -3 18 1 12Z'),
];

/** Three rising waves, 60 wide and 50 high. */
export const steam = (color: string = colors.gray, width = 6): Shape => [
  line(
    color,
    width,
    ...[-22, 0, 22].map(
      (x) => `M${x} 24C${x - 10} 12 ${x - 10} 8 ${x} 0C${x + 10} -8 ${x + 10} -12 ${x} -24`,
    ),
  ),
];

/**
 * The tip is at y = -30 and the bottom at 32. The highlight is white with an alpha of 8C, or 140
 * of 255, so about 55 percent; the given colour shows through and no second colour is needed.
 */
export const drop = (color: string = colors.water): Shape => [
  fill(color, 'M0 -30C10 -14 22 -2 22 12C22 24 12 32 0 32C-12 32 -22 24 -22 12C-22 -2 -10 -14 0 -30Z'),
  line('#FFFFFF8C', 4.5, 'M-12 12C-12 18 -8 22 -3 23'),
];
