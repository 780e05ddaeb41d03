/*
 * Builds flat pictures of objects as lists of coloured pieces, ordered from back to front, so
 * moving a piece in a list changes what it covers. Objects that vary are functions taking colours
 * or another shape; the rest are constants shared by whoever imports them. A shape passed in is
 * placed between the object's own layers, which is how `bag` and `basket` hide the lower part of
 * their load behind their front. Volume comes from drawing the shaded piece first and a smaller or
 * shifted base over it, leaving a dark strip at the right or bottom.
 */
import { arc, box, cut, disc, fill, line, oval, place, type Shape } from './drawing.ts';
import { colors, materials } from './palette.ts';
import { ring } from './signs.ts';

/* Everyday objects for the scenes, centred on their origin and about 120 wide. */

const { graphite, steel, white, wood } = materials;

/** A magnifying glass, 84 in diameter, with its handle to the lower right. */
export const magnifier = (seen: Shape = [], glass = '#E7F3F0D9'): Shape => [
  line(graphite.shade, 17, 'M32 32L62 62'),
  line(graphite.light, 11, 'M34 32L60 58'),
  fill(glass, disc(0, 0, 40)),
  place(seen, 0, 0),
  fill('#FFFFFF73', 'M-28 -8C-26 -20 -18 -27 -6 -29C-14 -22 -20 -14 -21 -5C-22 1 -29 -1 -28 -8Z'),
  ...ring(44, 8, steel.shade),
  ...ring(44, 4, steel.light),
];

/** Head and shoulders, 88 wide and 92 high. */
export const person = (clothes: string, skin = '#D9A877'): Shape => [
  fill(clothes, 'M-44 46C-44 18 -28 8 0 8C28 8 44 18 44 46Z'),
  fill('#00000024', 'M18 12C34 17 44 27 44 46L26 46C28 32 26 20 18 12Z'),
  fill(skin, box(-9, -8, 18, 24, 9)),
  fill(skin, disc(0, -23, 22)),
  fill(
    '#4A342A',
    'M-23 -20C-27 -46 -10 -52 2 -50C20 -50 26 -38 22 -20C18 -26 16 -30 12 -34C2 -30 -10 -30 -16 -32C-18 -28 -20 -24 -23 -20Z',
  ),
];

/**
 * About 100 wide and 90 high. The outline starts at the lower tip (0, 44), runs up the left lobe
 * to the notch at (0, -30) and comes back with the same numbers mirrored in x, so a change to one
 * half needs the same change in the other. `shine` is a patch on the left lobe only. Its default
 * is white at about 35% opacity, so it lightens whatever `color` is given instead of needing a
 * matching tint.
 */
export const heart = (color: string = colors.chili, shine = '#FFFFFF59'): Shape => [
  fill(
    color,
    'M0 44C-34 20 -50 2 -50 -18C-50 -36 -38 -46 -24 -46C-12 -46 -4 -40 0 -30C4 -40 12 -46 24 -46C38 -46 50 -36 50 -18C50 2 34 20 0 44Z',
  ),
  fill(shine, 'M-40 -16C-40 -28 -33 -36 -23 -36C-30 -30 -32 -24 -32 -15C-32 -8 -40 -9 -40 -16Z'),
];

/** A paper bag, 96 wide and 112 high. Its content sticks out at the top, around y = -50. */
export const bag = (load: Shape = [], sign: Shape = []): Shape => [
  fill('#8F6238', 'M-44 -36L44 -36L44 -20L-44 -20Z'),
  place(load, 0, 0),
  fill(wood.shade, 'M-48 -34L48 -34L44 52C44 55 42 57 39 57L-39 57C-42 57 -44 55 -44 52Z'),
  fill(wood.light, 'M-48 -34L26 -34L24 57L-39 57C-42 57 -44 55 -44 52Z'),
  fill(wood.base, 'M-48 -34L-36 -26L-24 -34L-12 -26L0 -34L12 -26L24 -34L26 -34L26 -22L-47 -22Z'),
  place(sign, -10, 14),
];

/** A carrot standing with its leaves up, 30 wide and 96 high. */
export const carrot: Shape = [
  fill(
    colors.leaf,
    'M-2 -20C-18 -28 -18 -42 -12 -48C-6 -44 -3 -36 -1 -30C-1 -40 2 -50 8 -52C14 -44 10 -32 5 -26C10 -32 16 -34 20 -32C19 -24 10 -20 2 -18Z',
  ),
  fill(colors.orange, 'M-15 -14C-14 -22 14 -22 15 -14C16 6 6 34 0 44C-6 34 -16 6 -15 -14Z'),
  line('#D65F0F', 3.5, 'M-14 -4L-5 -3M13 4L5 5M-9 14L-3 15'),
];

/**
 * About 100 high, from the tip of the light leaf at y = -58 to the end of the stalk at y = 42. The
 * leaves end at y = -8 while the stalk begins at y = -12 and is drawn last, so these 4 units of
 * overlap hide the cut ends of the leaves. Keep the overlap when moving either part. The last two
 * corner radii, 8 against 2, round the stalk only at its root.
 */
export const leek: Shape = [
  fill(
    colors.leaf,
    'M-14 -52C-6 -44 -4 -30 -3 -14L8 -14C8 -30 14 -44 24 -50C20 -34 18 -22 11 -8L-7 -8C-12 -24 -17 -38 -14 -52Z',
  ),
  fill(colors.lime, 'M2 -58C10 -44 10 -28 9 -8L-4 -8C-5 -28 -5 -44 2 -58Z'),
  fill('#EAF5DD', box(-6, -12, 16, 54, [2, 2, 8, 8])),
];

/**
 * About 98 high. The clapper is a disc around y = 38, exactly where the body ends, and is drawn
 * before it: the body hides the upper half and the lower 11 units hang out below. The knob reaches
 * down to y = -35 and the body up to y = -40, so they overlap and, sharing one fill, look like one
 * piece. `color` changes only these two; the clapper stays dark yellow and the shine is
 * translucent white.
 */
export const bell = (color: string = colors.banana): Shape => [
  fill('#C98A00', disc(0, 38, 11)),
  fill(
    color,
    disc(0, -42, 7),
    'M-42 30C-30 18 -32 4 -30 -8C-28 -30 -16 -40 0 -40C16 -40 28 -30 30 -8C32 4 30 18 42 30C44 34 42 38 38 38L-38 38C-42 38 -44 34 -42 30Z',
  ),
  fill('#FFFFFF66', 'M-21 -6C-20 -20 -13 -28 -4 -30C-9 -22 -12 -14 -12 0C-12 8 -21 6 -21 -6Z'),
];

/** A chip with its legs, 84 wide. It stands for an appliance's firmware. */
export const chip = (sign: Shape = []): Shape => [
  line(steel.shade, 6, ...[-20, 0, 20].flatMap((at) => [`M${at} -40L${at} 40`, `M-40 ${at}L40 ${at}`])),
  fill(graphite.shade, box(-30, -30, 60, 62, 9)),
  fill(graphite.base, box(-30, -30, 60, 58, 9)),
  place(sign, 0, -1),
];

/** Two arrows that form a circle. `radius` is measured to the middle of the line. */
export const cycle = (color: string, radius = 34, weight = 9): Shape =>
  [0, 180].map((turn) =>
    place(
      [
        line(color, weight, arc(0, 0, radius, 24, 142)),
        place(
          [
            fill(
              color,
              `M${-weight * 1.25} ${-weight * 0.4}L${weight * 1.25} ${-weight * 0.4}L0 ${weight * 1.5}Z`,
            ),
          ],
          radius * Math.sin(2.5),
          -radius * Math.cos(2.5),
          { turn: 56 },
        ),
      ],
      0,
      0,
      { turn },
    ),
  );

/**
 * A crescent open to the upper right, about 74 wide and 82 high. It is a single path: the outer
 * curve goes from the upper horn (14, -40) around the left and the bottom to the lower horn (40,
 * 22), and the inner curve returns through (-4, -10). Nothing is painted over the hollow, so the
 * background shows through it and the moon fits on a ground of any colour.
 */
export const moon = (color: string = colors.banana): Shape => [
  fill(
    color,
    'M14 -40C-12 -40 -34 -22 -34 4C-34 26 -16 42 6 42C22 42 34 34 40 22C14 26 -4 10 -4 -10C-4 -22 2 -32 14 -40Z',
  ),
];

/** The rising Zs of a sleeper. */
export const sleep = (color: string): Shape =>
  [
    [-22, 22, 0.62],
    [0, 0, 0.82],
    [28, -26, 1.1],
  ].map(([x = 0, y = 0, scale = 1]) =>
    place([line(color, 7, 'M-10 -10L10 -10L-10 10L10 10')], x, y, { scale }),
  );

/** A page of a calendar, 104 wide and 104 high. */
export const calendar = (marked: string = colors.orange): Shape => [
  fill(white.shade, box(-52, -44, 104, 98, 12)),
  fill(colors.white, box(-52, -44, 104, 93, 12)),
  fill(colors.chili, box(-52, -44, 104, 26, [12, 12, 0, 0])),
  fill(graphite.base, box(-31, -54, 9, 20, 4.5), box(22, -54, 9, 20, 4.5)),
  fill('#D5D7D7', ...[-6, 14, 34].flatMap((y) => [-40, -19, 2, 23].map((x) => box(x, y - 4, 15, 12, 3)))),
  fill(marked, box(2, 10, 15, 12, 3)),
];

/** A key, 96 long, with its handle to the left. */
export const key = (color: string = colors.banana): Shape => [
  cut('#C98A00', disc(-28, 2, 21), disc(-28, 2, 9)),
  fill('#C98A00', 'M-10 -2L48 -2L48 8L42 8L42 20L32 20L32 8L24 8L24 16L14 16L14 8L-10 8Z'),
  cut(color, disc(-28, -2, 21), disc(-28, -2, 9)),
  fill(color, 'M-9 -6L48 -6L48 4L42 4L42 16L32 16L32 4L24 4L24 12L14 12L14 4L-9 4Z'),
];

/** A paper plane flying to the upper right, 120 wide. */
export const plane: Shape = [
  fill(colors.palm, 'M60 -46L-16 14L-10 46L8 24Z'),
  fill('#1B5734', 'M-16 14L-10 46L6 25L0 20Z'),
  fill(colors.lime, 'M60 -46L-60 -6L-16 14Z'),
  fill(colors.leaf, 'M60 -46L-16 14L30 40Z'),
];

/** A wrapped present, 108 wide and 104 high. */
export const gift: Shape = [
  fill(colors.palm, box(-46, -8, 92, 62, 8)),
  fill(colors.leaf, box(-46, -8, 80, 62, 8)),
  fill(colors.leaf, box(-54, -26, 108, 24, 7)),
  fill(colors.lime, box(-54, -26, 108, 14, 7)),
  fill(colors.banana, box(-10, -26, 20, 80)),
  line(
    colors.banana,
    9,
    'M0 -28C-12 -56 -38 -56 -38 -42C-38 -32 -18 -28 0 -28C18 -28 38 -32 38 -42C38 -56 12 -56 0 -28',
  ),
];

/** A hand from below whose finger touches the origin. 60 wide, 96 high. */
export const hand = (skin = '#D9A877', shade = '#B98450'): Shape => [
  fill(
    shade,
    'M-9 6C-9 -4 9 -4 9 6L9 38C14 34 20 36 22 40C27 37 33 39 34 44C39 42 44 45 44 51L44 70C44 88 34 98 16 98C0 98 -6 92 -14 80L-30 56C-34 48 -24 42 -18 48L-9 58Z',
  ),
  fill(
    skin,
    'M-9 3C-9 -7 7 -7 7 3L7 38C12 34 18 36 20 40C25 37 30 39 31 44C36 42 41 45 41 51L41 68C41 85 32 94 15 94C0 94 -6 88 -13 77L-29 53C-32 46 -23 41 -18 46L-9 56Z',
  ),
  line(shade, 3, 'M7 38L7 54M20 42L20 56M31 46L31 57'),
];

/**
 * The parts are stacked without overlap: the glass ends at y = 40, the two steel bands cover 40 to
 * 49 and 51 to 60, and the foot 61 to 68. Moving one means moving those below it too. They narrow
 * from 44 at the neck of the glass to 40, 36 and 22. The filament starts and ends at y = 38, just
 * above the first band, so it seems to come out of it. The whole spans y = -46 to 68, so its
 * middle is 11 units below the origin; allow for that when placing it.
 */
export const bulb: Shape = [
  fill(
    '#FFE27A',
    'M0 -46C26 -46 42 -28 42 -6C42 10 34 18 27 27C23 32 22 36 22 40L-22 40C-22 36 -23 32 -27 27C-34 18 -42 10 -42 -6C-42 -28 -26 -46 0 -46Z',
  ),
  fill('#FFF3C2', 'M-30 -6C-30 -22 -20 -34 -6 -35C-14 -28 -19 -20 -20 -6C-20 4 -30 4 -30 -6Z'),
  line(colors.orange, 4.5, 'M-9 38L-9 10L0 18L9 10L9 38'),
  fill(steel.shade, box(-20, 40, 40, 9, 4.5), box(-18, 51, 36, 9, 4.5)),
  fill(graphite.base, box(-11, 61, 22, 7, [0, 0, 6, 6])),
];

/** A plug pulled out of its socket, 150 wide. */
export const pulledPlug: Shape = [
  line(graphite.light, 9, 'M-92 18C-78 18 -74 0 -58 0'),
  fill(graphite.base, box(-62, -22, 40, 44, [16, 4, 4, 16])),
  fill(graphite.light, box(-52, -16, 22, 5, 2.5)),
  fill(steel.base, box(-22, -14, 20, 7, 2), box(-22, 7, 20, 7, 2)),
  fill(white.shade, box(34, -42, 60, 88, 13)),
  fill(colors.white, box(34, -42, 60, 84, 13)),
  fill(white.base, disc(64, 0, 21)),
  fill(colors.black, box(56, -10, 5, 20, 2.5), box(68, -10, 5, 20, 2.5)),
  line(colors.orange, 5, 'M8 -20L16 -30M12 0L24 0M8 20L16 30'),
];

/** A shopping basket, 130 wide. */
export const basket = (load: Shape = [], color: string = colors.leaf, shade: string = colors.palm): Shape => [
  line(graphite.light, 7, 'M-40 -12C-38 -58 38 -58 40 -12'),
  place(load, 0, -14),
  fill(shade, 'M-60 -8L60 -8L48 48C47 53 44 55 40 55L-40 55C-44 55 -47 53 -48 48Z'),
  fill(color, 'M-60 -8L44 -8L34 55L-40 55C-44 55 -47 53 -48 48Z'),
  fill('#FFFFFF40', ...[-40, -18, 4, 26].map((x) => box(x, 8, 11, 32, 4))),
  fill(color, box(-67, -17, 134, 16, 8)),
  fill('#FFFFFF40', box(-60, -14, 110, 4, 2)),
];

/** An empty pot without its lid, 150 wide. */
export const emptyPot: Shape = [
  line(graphite.base, 11, 'M-72 2L-52 2M52 2L72 2'),
  fill(steel.shade, 'M-56 -14L56 -14L56 32C56 46 48 52 36 52L-36 52C-48 52 -56 46 -56 32Z'),
  fill(steel.base, 'M-56 -14L34 -14L34 52L-36 52C-48 52 -56 46 -56 32Z'),
  fill(steel.light, box(-46, -10, 11, 48, 5.5)),
  fill(steel.light, oval(0, -15, 58, 15)),
  fill(graphite.shade, oval(0, -14, 50, 10.5)),
  fill(graphite.base, 'M-40 -10C-24 -3 24 -3 40 -10C30 -2 -30 -2 -40 -10Z'),
];

/**
 * Seen from the side, 120 wide and 36 high, with its lower edge at y = 12. Each part covers the
 * joint of the one before: the dome, whose top is at y = -16, hides the lower end of the knob,
 * which reaches to y = -12, and the rim from y = 4 hides the flat bottom of the dome at y = 6. The
 * rim stands out 6 units on each side of the dome and is 4 units wider than the mouth of
 * `emptyPot`, so at the same scale it covers that pot completely.
 */
export const lid: Shape = [
  fill(graphite.base, box(-10, -24, 20, 12, 5)),
  fill(steel.base, 'M-54 6C-54 -10 -30 -16 0 -16C30 -16 54 -10 54 6Z'),
  fill(steel.light, 'M-44 0C-38 -8 -24 -11 -8 -12C-22 -8 -32 -4 -36 1Z'),
  fill(steel.shade, box(-60, 4, 120, 8, 4)),
];

/** A card with a picture of a dish and two lines of text, 96 wide and 120 high. */
export const recipeCard = (food: Shape = []): Shape => [
  fill(white.shade, box(-48, -60, 96, 124, 12)),
  fill(colors.white, box(-48, -60, 96, 119, 12)),
  fill('#DCE6E1', box(-40, -52, 80, 62, 7)),
  place(food, 0, -20),
  fill(colors.gray, box(-38, 20, 62, 7, 3.5)),
  fill('#D5D7D7', box(-38, 35, 74, 7, 3.5)),
];
